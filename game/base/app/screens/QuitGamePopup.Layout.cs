using static Vantor.UI.StartUpScreenFactory;

namespace Vantor.UI;

public partial class QuitGamePopup
{
    public static QuitGamePopup Build(SceneObject layer) => layer.AddScreen<QuitGamePopup>(static popup =>
    {
        var dialog = popup.Object.AddDialog(GetStartUpText("quit_title"), popup.BuildContent, width: 540, close: popup.ClosePopup);
        popup.thisPopup = dialog.ConvertToPage();
    });

    void BuildContent(SceneObject panel)
    {
        warningText = panel.AddIconMessage("home", GetStartUpText("quit_text"));

        var buttonRow = panel.AddRow();
        buttonRow.AddActionButton(ButtonStyle.Secondary, GetStartUpText("quit_leave"), QuitGame);
        buttonRow.AddActionButton(ButtonStyle.Primary, GetStartUpText("quit_stay"), ClosePopup, name: "stay").PressOnEnterKey();
    }
}
