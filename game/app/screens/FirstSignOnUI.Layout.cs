using static Vantor.SignOnController;
using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

public partial class FirstSignOnUI
{
    public static FirstSignOnUI Build(SceneObject layer) =>
        layer.AddScreen<FirstSignOnUI>(static choice => choice.thisPopup = choice.Object.AddDialog(GetStartUpText("sign_in_title"), panel =>
        {
            panel.AddIconMessage("person", GetStartUpText("sign_in_text"));
            var guest = panel.AddActionButton(ButtonStyle.Primary, GetStartUpText("sign_in_guest"),
                () => choice.StartLoginProcess(SignOnType.ANONYMOUS), name: "guest").PressOnEnterKey();
            var account = panel.AddActionButton(ButtonStyle.Navigation, GetStartUpText("sign_in_account"),
                () => choice.StartLoginProcess(SignOnType.GOOGLE_PLAY));
            choice.googleLoginText = account.textButton;
            choice.perPlataformButtons =
                [new(guest.Object, showInGoogle: true, showInApple: true), new(account.Object, showInGoogle: true, showInApple: false)];
            panel.AddText(GetStartUpText("sign_in_note"), Theme.Note with { Align = TextAlign.Centre });
        }, width: 480).ConvertToPage());
}
