namespace Vantor.UI;

partial class CatalogMilestonesMenu
{
    const float Width = 1040, TrackHeight = 260;

    public static CatalogMilestonesMenu Build(SceneObject layer)
    {
        var home = layer.Child("boxes for finds").Filling();
        return home.Add<CatalogMilestonesMenu>(menu => menu.milestoneMenu = (GroupTransition)home.Dialog(new(Texts.Catalog, "boxes_for_finds"), menu.Fill, Width, menu.CloseMenu));
    }

    void Fill(SceneObject body)
    {
        textTotalAmount = body.Text("", Theme.Heading with { Align = TextAlign.Centre });
        var track = body.Child("track").Sized(height: TrackHeight);
        milestoneScrollView = track.Cells<CatalogMilestonesScrollView>(TrackHeight, static list =>
        {
            list.cellSize = CatalogMilestoneItemView.Width;
            list.cellPrefab = CatalogMilestoneItemView.Cell;
        }, horizontal: true);
        milestoneScrollView.Object.Filling();
        notificationArrowLeft = Arrow("left", 0);
        notificationArrowRight = Arrow("right", 1);

        SceneObject Arrow(string icon, float side)
        {
            var arrow = track.Child(icon).Pinned(new(side, 0.5f), new(52), new(side == 0 ? -16 : 16, 20));
            arrow.Painted(Theme.Badge).RaycastTarget = true;
            arrow.Icon(icon).Object.Pinned(new(0.5f), new(24));
            arrow.Add<Button>().Springy().Heard().Clicked.Add(() => GoBeyond(isRight: side == 1));
            return arrow;
        }
    }
}
