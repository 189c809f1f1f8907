using static Vantor.UI.ScreenParts;

namespace Vantor.UI;

public partial class QuitGamePopup
{
    public static QuitGamePopup Build(SceneObject layer) => layer.Screen<QuitGamePopup>(static popup => popup.thisPopup = popup.Object.Dialog(StartUpText("quit_title"), panel =>
    {
        popup.words = panel.Message("home", StartUpText("quit_text"));
        panel.Row(row =>
        {
            row.ActionButton(Style.Quiet, StartUpText("quit_leave"), popup.QuitGame);
            row.ActionButton(Style.Buy, StartUpText("quit_stay"), popup.ClosePopup, name: "stay").OnEnter();
        });
    }, width: 540, close: popup.ClosePopup).Page());
}
