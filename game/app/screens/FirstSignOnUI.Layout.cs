using static Vantor.SignOnController;
using static Vantor.UI.StartUpScreenFactory;

namespace Vantor.UI;

public partial class FirstSignOnUI
{
    PerPlatformButtons[] SignInButtons { set => perPlataformButtons = value; }

    public static FirstSignOnUI Build(SceneObject layer) => layer.AddScreen<FirstSignOnUI>(static popup =>
    {
        var dialog = popup.Object.AddDialog(GetStartUpText("sign_in_title"), popup.FillDialog, width: 480);
        popup.thisPopup = dialog.ConvertToPage();
    });

    void FillDialog(SceneObject panel)
    {
        panel.AddIconMessage("person", GetStartUpText("sign_in_text"));
        var guestButton = panel.AddActionButton(ButtonStyle.Primary, GetStartUpText("sign_in_guest"), SignInAsGuest, name: "guest").PressOnEnterKey();
        var accountButton = panel.AddActionButton(ButtonStyle.Navigation, GetStartUpText("sign_in_account"), SignInWithAccount);
        panel.AddText(GetStartUpText("sign_in_note"), Theme.Note with { Align = TextAlign.Centre });

        // shows the account's name later, if the player is already signed in to the games service
        googleLoginText = accountButton.textButton;

        // the games service, to which the accounts belong, exists only on one of the two platforms
        SignInButtons =
        [
            new(guestButton.Object, showInGoogle: true, showInApple: true),
            new(accountButton.Object, showInGoogle: true, showInApple: false),
        ];
    }

    void SignInAsGuest() => StartLoginProcess(SignOnType.ANONYMOUS);

    void SignInWithAccount() => StartLoginProcess(SignOnType.GOOGLE_PLAY);
}
