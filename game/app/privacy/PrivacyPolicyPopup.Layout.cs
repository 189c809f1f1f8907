using static Vantor.UI.StartUpScreenFactory;

namespace Vantor.UI;

public partial class PrivacyPolicyPopup
{
    public static PrivacyPolicyPopup Build(SceneObject layer) => layer.AddScreen<PrivacyPolicyPopup>(static popup =>
    {
        var dialog = popup.Object.AddDialog(GetStartUpText("privacy_title"), popup.FillDialog, close: popup.ClosePopup);
        popup.thisPopup = dialog.ConvertToPage();
        popup.closePopupButton = popup.Object.Find("close")!;
    });

    void FillDialog(SceneObject panel)
    {
        panel.AddIconMessage("globe_shield", GetStartUpText("privacy_text"));
        panel.AddRow(row =>
        {
            row.AddLinkButton(GetStartUpText("terms"), ShowTerms);
            row.AddLinkButton(GetStartUpText("privacy_policy"), ShowPrivacy);
        });

        // during the first start, only the first of these buttons is visible; later, only the second one
        cmpButton = panel.AddActionButton(ButtonStyle.Primary, GetStartUpText("privacy_continue"), TryOpenCMPFlow).PressOnEnterKey().Object;
        agreeButton = panel.AddActionButton(ButtonStyle.Primary, GetStartUpText("privacy_agree"), Agree).PressOnEnterKey().Object;
    }
}
