using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

public partial class PrivacyPolicyPopup
{
    public static PrivacyPolicyPopup Build(SceneObject layer) => layer.AddScreen<PrivacyPolicyPopup>(static popup =>
    {
        popup.thisPopup = popup.Object.AddDialog(GetStartUpText("privacy_title"), panel =>
        {
            panel.AddIconMessage("globe_shield", GetStartUpText("privacy_text"));
            panel.AddRow(row =>
            {
                row.AddLinkButton(GetStartUpText("terms"), popup.ShowTerms);
                row.AddLinkButton(GetStartUpText("privacy_policy"), popup.ShowPrivacy);
            });
            popup.cmpButton = panel.AddActionButton(ButtonStyle.Primary, GetStartUpText("privacy_continue"), popup.TryOpenCMPFlow).PressOnEnterKey().Object;
            popup.agreeButton = panel.AddActionButton(ButtonStyle.Primary, GetStartUpText("privacy_agree"), popup.Agree).PressOnEnterKey().Object;
        }, close: popup.ClosePopup).ConvertToPage();
        popup.closePopupButton = popup.Object.Find("close")!;
    });
}
