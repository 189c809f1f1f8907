using static Vantor.UI.StartUpScreenFactory;

namespace Vantor.UI;

/// <summary>The popups and progress bars of downloads.</summary>
public sealed record DownloadScreens(DownloadFilesPermissionPopup permissionPopup,
    DownloadFilesView allFilesProgressView, DownloadFilesView essentialFilesProgressView)
{
    const float BarWidth = 420, BarBottomMargin = 132;

    public static DownloadScreens Build(SceneObject layer) => new(AddPermissionPopup(layer), AddProgressBar(layer), AddProgressText(layer));

    static DownloadFilesPermissionPopup AddPermissionPopup(SceneObject layer) => layer.AddScreen<DownloadFilesPermissionPopup>(static popup =>
    {
        var dialog = popup.Object.AddDialog(GetStartUpText("download_title"), panel => FillPermissionPopup(popup, panel));
        popup.popup = dialog.ConvertToPage();
    });

    static void FillPermissionPopup(DownloadFilesPermissionPopup popup, SceneObject panel)
    {
        panel.AddEmblem(Icons.Get("update"));
        popup.text = panel.AddPopupMessage();
        panel.AddRow(row =>
        {
            popup.dontAcceptButton = row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("download_no"));
            popup.acceptButton = row.AddActionButton(ButtonStyle.Primary, GetStartUpText("download_yes")).PressOnEnterKey();
        });
    }

    /// <summary>Adds the progress bar of a download for which the player has to wait. It is hidden at first.</summary>
    static DownloadFilesBarView AddProgressBar(SceneObject layer)
    {
        var root = layer.AddChild("download").PinAt(Anchor.Bottom, size: new(BarWidth, 28), offset: new(0, BarBottomMargin));
        root.IsActiveSelf = false;

        var filledPart = root.AddProgressBar(fraction: 0, Theme.Blue, Theme.BlueBottom, isOnDarkBackground: true);
        var wholeBar = filledPart.Object.Parent!;
        wholeBar.FillParent();
        var text = root.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        text.FillParent();

        var barUpdater = root.Add<DownloadFilesBar>(updater =>
        {
            updater.downloadProgressText = text;
            updater.fillBar = filledPart;
        });
        return root.Add<DownloadFilesBarView>(view => view.downloadFilesBar = barUpdater);
    }

    /// <summary>Adds the small text that shows the progress of a download in the background. It is hidden at first.</summary>
    static DownloadFilesTextView AddProgressText(SceneObject layer)
    {
        var (pill, text) = layer.AddAmountPill("update", width: 170, name: "download beside the game");
        pill.PinAt(Anchor.BottomLeft, size: new(170, 38), offset: new(Theme.SpacingL, Theme.SpacingM));
        pill.IsActiveSelf = false;
        return pill.Add<DownloadFilesTextView>(view => view.text = text);
    }
}
