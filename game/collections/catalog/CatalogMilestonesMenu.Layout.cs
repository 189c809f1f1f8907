namespace Vantor.UI;

partial class CatalogMilestonesMenu
{
    const float Width = 1040, TrackHeight = 260;

    public static CatalogMilestonesMenu Build(SceneObject parent)
    {
        var root = parent.Child("boxes for finds").FillParent();
        return root.Add<CatalogMilestonesMenu>(menu => menu.milestoneMenu =
            (GroupTransition)root.Dialog(new(Texts.Catalog, "boxes_for_finds"), menu.Fill, Width, menu.CloseMenu));
    }

    void Fill(SceneObject body)
    {
        textTotalAmount = body.Text("", Theme.Heading with { Align = TextAlign.Centre });
        var track = body.Child("track").SetSize(height: TrackHeight);
        milestoneScrollView = track.CellList<CatalogMilestonesScrollView>(TrackHeight, static list =>
        {
            list.cellSize = CatalogMilestoneItemView.Width;
            list.cellPrefab = CatalogMilestoneItemView.Cell;
        }, isHorizontal: true);
        milestoneScrollView.Object.FillParent();
        notificationArrowLeft = Arrow("left", 0);
        notificationArrowRight = Arrow("right", 1);

        SceneObject Arrow(string icon, float side)
        {
            // this button is at the height of the "collect" buttons, where it covers no text, and has the same label
            var button = track.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "collect"), () => GoToHiddenBox(isRight: side == 1), 160, 46, icon);
            var arrow = button.Object.Icon(icon);
            button.textButton!.Object.Parent!.Rect!.OffsetMin = new(side == 0 ? 24 : 0, 0);
            button.textButton.Object.Parent.Rect.OffsetMax = new(side == 0 ? 0 : -24, 0);
            arrow.Object.PinAt(new(side, 0.5f), new(20), new(side == 0 ? 14 : -14, 2));
            return button.Object.PinAt(new(side, 0), new(160, 46), new(0, 24));
        }
    }
}
