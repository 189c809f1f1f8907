using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

public partial class PrivacyPolicyPopup
{
    public static PrivacyPolicyPopup Build(SceneObject layer) => layer.Screen<PrivacyPolicyPopup>(static popup =>
    {
        popup.thisPopup = popup.Object.Dialog(StartUpText("privacy_title"), panel =>
        {
            panel.Message("globe_shield", StartUpText("privacy_text"));
            panel.Row(row =>
            {
                row.LinkButton(StartUpText("terms"), popup.ShowTerms);
                row.LinkButton(StartUpText("privacy_policy"), popup.ShowPrivacy);
            });
            popup.cmpButton = panel.ActionButton(ButtonStyle.Buy, StartUpText("privacy_continue"), popup.TryOpenCMPFlow).PressOnEnter().Object;
            popup.agreeButton = panel.ActionButton(ButtonStyle.Buy, StartUpText("privacy_agree"), popup.Agree).PressOnEnter().Object;
        }, close: popup.ClosePopup).AsPage();
        popup.closePopupButton = popup.Object.Find("close")!;
    });
}
