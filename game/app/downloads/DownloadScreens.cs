using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

/// <summary>The popups and progress bars of downloads.</summary>
public sealed record DownloadScreens(DownloadFilesPermissionPopup permission, DownloadFilesView allFiles, DownloadFilesView essentialFiles)
{
    const float BarWidth = 420, BarRise = 132;

    public static DownloadScreens Build(SceneObject layer) => new(BuildPermission(layer), BuildBar(layer), BuildPill(layer));

    static DownloadFilesPermissionPopup BuildPermission(SceneObject layer) => layer.Screen<DownloadFilesPermissionPopup>(static popup =>
        popup.popup = popup.Object.Dialog(StartUpText("download_title"), panel =>
        {
            panel.Emblem(Icons.Get("update"));
            popup.text = panel.Message();
            panel.Row(row =>
            {
                popup.dontAcceptButton = row.ActionButton(ButtonStyle.Secondary, StartUpText("download_no"));
                popup.acceptButton = row.ActionButton(ButtonStyle.Buy, StartUpText("download_yes")).PressOnEnter();
            });
        }).AsPage());

    static DownloadFilesBarView BuildBar(SceneObject layer)
    {
        var home = layer.Child("download").PinAt(new(0.5f, 0), new(BarWidth, 28), new(0, BarRise));
        home.ActiveSelf = false;
        var fill = home.Bar(0, Theme.Blue, Theme.BlueBelow, isOnDarkBackground: true);
        fill.Object.Parent!.FillParent();
        var text = home.Text("", Theme.TextOnGlass with { Size = 16 });
        text.Object.FillParent();
        var bar = home.Add<DownloadFilesBar>(bar =>
        {
            bar.downloadProgressText = text;
            bar.fillBar = fill;
        });
        return home.Add<DownloadFilesBarView>(view => view.downloadFilesBar = bar);
    }

    static DownloadFilesTextView BuildPill(SceneObject layer)
    {
        var text = layer.Pill("update", "", 170, name: "download beside the game");
        var home = text.Object.Parent!.PinAt(Vector2.Zero, new(170, 38), new(Theme.SpacingL, Theme.SpacingM));
        home.ActiveSelf = false;
        return home.Add<DownloadFilesTextView>(view => view.text = text);
    }
}
