using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

/// <summary>The popups and progress bars of downloads.</summary>
public sealed record DownloadScreens(DownloadFilesPermissionPopup permissionPopup,
    DownloadFilesView allFilesProgressView, DownloadFilesView essentialFilesProgressView)
{
    const float BarWidth = 420, BarBottomMargin = 132;

    public static DownloadScreens Build(SceneObject layer) => new(AddPermissionPopup(layer), AddProgressBar(layer), AddProgressText(layer));

    static DownloadFilesPermissionPopup AddPermissionPopup(SceneObject layer) => layer.AddScreen<DownloadFilesPermissionPopup>(static popup =>
        popup.popup = popup.Object.AddDialog(GetStartUpText("download_title"), panel =>
        {
            panel.AddEmblem(Icons.Get("update"));
            popup.text = panel.AddPopupMessage();
            panel.AddRow(row =>
            {
                popup.dontAcceptButton = row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("download_no"));
                popup.acceptButton = row.AddActionButton(ButtonStyle.Primary, GetStartUpText("download_yes")).PressOnEnterKey();
            });
        }).ConvertToPage());

    static DownloadFilesBarView AddProgressBar(SceneObject layer)
    {
        var home = layer.AddChild("download").PinAt(Anchor.Bottom, size: new(BarWidth, 28), offset: new(0, BarBottomMargin));
        home.IsActiveSelf = false;
        var fill = home.AddProgressBar(fraction: 0, Theme.Blue, Theme.BlueBottom, isOnDarkBackground: true);
        fill.Object.Parent!.FillParent();
        var text = home.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        text.FillParent();
        var bar = home.Add<DownloadFilesBar>(bar =>
        {
            bar.downloadProgressText = text;
            bar.fillBar = fill;
        });
        return home.Add<DownloadFilesBarView>(view => view.downloadFilesBar = bar);
    }

    static DownloadFilesTextView AddProgressText(SceneObject layer)
    {
        var (pill, text) = layer.AddAmountPill("update", width: 170, name: "download beside the game");
        pill.PinAt(Anchor.BottomLeft, size: new(170, 38), offset: new(Theme.SpacingL, Theme.SpacingM));
        pill.IsActiveSelf = false;
        return pill.Add<DownloadFilesTextView>(view => view.text = text);
    }
}
