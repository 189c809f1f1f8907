namespace Vantor.UI;

partial class CatalogMilestonesMenu
{
    const float PopupWidth = 1040, TrackHeight = 260;

    public static CatalogMilestonesMenu Build(SceneObject parent)
    {
        var root = parent.AddChild("boxes for finds").FillParent();
        return root.Add<CatalogMilestonesMenu>(menu =>
        {
            var dialog = root.AddDialog(new(TextTables.Catalog, "boxes_for_finds"), menu.BuildContent, PopupWidth, menu.CloseMenu);
            menu.milestoneMenu = (GroupTransition)dialog;
        });
    }

    void BuildContent(SceneObject body)
    {
        textTotalAmount = body.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        var track = body.AddChild("track").SetSize(height: TrackHeight);
        milestoneScrollView = track.AddCellList<CatalogMilestonesScrollView>(TrackHeight, static list =>
        {
            list.cellSize = CatalogMilestoneItemView.CellWidth;
            list.cellPrefab = CatalogMilestoneItemView.CellTemplate;
        }, isHorizontal: true);
        milestoneScrollView.FillParent();
        notificationArrowLeft = BuildHiddenBoxButton(track, isRight: false);
        notificationArrowRight = BuildHiddenBoxButton(track, isRight: true);
    }

    /// <summary>
    /// Builds the "collect" button at one edge of the list. It scrolls to a reward box that can be collected, but lies outside the visible part of the list.
    /// </summary>
    SceneObject BuildHiddenBoxButton(SceneObject track, bool isRight)
    {
        var arrowIcon = isRight ? "right" : "left";
        var button = track.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
            () => GoToHiddenBox(isRight), width: 160, height: 46, name: arrowIcon);

        // the arrow stands at the outer edge of the button, and the text beside it
        var arrow = button.Object.AddIcon(arrowIcon);
        var textArea = button.textButton!.Object.Parent!.Rect!;
        if (isRight)
        {
            textArea.OffsetMin = default;
            textArea.OffsetMax = new(-24, 0);
            arrow.PinAt(Anchor.Right, size: new(20), offset: new(-14, 2));
        }
        else
        {
            textArea.OffsetMin = new(24, 0);
            textArea.OffsetMax = default;
            arrow.PinAt(Anchor.Left, size: new(20), offset: new(14, 2));
        }

        return button.Object.PinAt(isRight ? Anchor.BottomRight : Anchor.BottomLeft, size: new(160, 46), offset: new(0, 24));
    }
}
