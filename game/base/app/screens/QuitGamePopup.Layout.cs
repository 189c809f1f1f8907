using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

public partial class QuitGamePopup
{
    public static QuitGamePopup Build(SceneObject layer) =>
        layer.AddScreen<QuitGamePopup>(static popup => popup.thisPopup = popup.Object.AddDialog(GetStartUpText("quit_title"), panel =>
        {
            popup.warningText = panel.AddIconMessage("home", GetStartUpText("quit_text"));
            panel.AddRow(row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("quit_leave"), popup.QuitGame);
                row.AddActionButton(ButtonStyle.Primary, GetStartUpText("quit_stay"), popup.ClosePopup, name: "stay").PressOnEnterKey();
            });
        }, width: 540, close: popup.ClosePopup).ConvertToPage());
}
