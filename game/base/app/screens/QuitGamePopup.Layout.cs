using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

public partial class QuitGamePopup
{
    public static QuitGamePopup Build(SceneObject layer) =>
        layer.Screen<QuitGamePopup>(static popup => popup.thisPopup = popup.Object.Dialog(StartUpText("quit_title"), panel =>
        {
            popup.words = panel.Message("home", StartUpText("quit_text"));
            panel.Row(row =>
            {
                row.ActionButton(ButtonStyle.Secondary, StartUpText("quit_leave"), popup.QuitGame);
                row.ActionButton(ButtonStyle.Buy, StartUpText("quit_stay"), popup.ClosePopup, name: "stay").PressOnEnter();
            });
        }, width: 540, close: popup.ClosePopup).AsPage());
}
