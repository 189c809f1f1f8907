namespace Vantor.UI;

partial class CatalogMilestonesMenu
{
    const float PopupWidth = 1040, TrackHeight = 260;

    public static CatalogMilestonesMenu Build(SceneObject parent)
    {
        var root = parent.AddChild("boxes for finds").FillParent();
        return root.Add<CatalogMilestonesMenu>(menu =>
        {
            var dialog = root.AddDialog(new(TextTables.Catalog, "boxes_for_finds"), menu.BuildContent, PopupWidth, close: menu.CloseMenu);

            // this transition shows and hides the menu
            menu.milestoneMenu = dialog;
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

        // buttons at both edges, which lead to boxes outside the visible part of the list
        notificationArrowLeft = BuildScrollButton(track, isRight: false);
        notificationArrowRight = BuildScrollButton(track, isRight: true);
    }

    /// <summary>
    /// Builds the "collect" button at one edge of the list. It scrolls to a reward box that can be collected, but lies outside the visible part of the list.
    /// </summary>
    SceneObject BuildScrollButton(SceneObject track, bool isRight)
    {
        const float width = 160, height = 46;
        var arrowIcon = isRight ? "right" : "left";
        var button = track.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
            () => GoToHiddenBox(isRight), width: width, height: height, name: arrowIcon);
        button.PinAt(isRight ? Anchor.BottomRight : Anchor.BottomLeft, size: new(width, height), offset: new(0, 24));

        AddArrow(button, arrowIcon, isRight);
        return button.Object;
    }

    /// <summary>Adds an arrow at one end of the button. The text gets the rest of the width.</summary>
    static void AddArrow(ButtonUI button, string arrowIcon, bool isRight)
    {
        var arrow = button.Object.AddIcon(arrowIcon);
        arrow.PinAt(isRight ? Anchor.Right : Anchor.Left, size: new(20), offset: new(isRight ? -14 : 14, 2));

        const float arrowSpace = 24;
        var textArea = button.textButton!.Object.Parent!.Rect!;
        textArea.OffsetMin = new(isRight ? 0 : arrowSpace, 0);
        textArea.OffsetMax = new(isRight ? -arrowSpace : 0, 0);
    }
}
