namespace Vantor.UI;

partial class CatalogMilestonesMenu
{
    const float PopupWidth = 1040, TrackHeight = 260;

    public static CatalogMilestonesMenu Build(SceneObject parent)
    {
        var root = parent.AddChild("boxes for finds").FillParent();
        return root.Add<CatalogMilestonesMenu>(menu => menu.milestoneMenu =
            (GroupTransition)root.AddDialog(new(TextTables.Catalog, "boxes_for_finds"), menu.BuildContent, PopupWidth, menu.CloseMenu));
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
        notificationArrowLeft = Arrow("left", 0);
        notificationArrowRight = Arrow("right", 1);

        SceneObject Arrow(string icon, float side)
        {
            // the "collect" button scrolls to a reward box that can be collected, but lies outside the visible part of the list
            var button = track.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
                () => GoToHiddenBox(isRight: side == 1), 160, 46, icon);
            var arrow = button.Object.AddIcon(icon);
            button.textButton!.Object.Parent!.Rect!.OffsetMin = new(side == 0 ? 24 : 0, 0);
            button.textButton.Object.Parent.Rect.OffsetMax = new(side == 0 ? 0 : -24, 0);
            arrow.PinAt(new(side, 0.5f), size: new(20), offset: new(side == 0 ? 14 : -14, 2));
            return button.Object.PinAt(new(side, 0), size: new(160, 46), offset: new(0, 24));
        }
    }
}
