namespace Vantor.UI;

partial class AuctionViewMode
{
    public static UIPage Build(SceneObject canvas)
    {
        var pageObject = canvas.AddChild("view_mode").FillParent();
        pageObject.Add<AuctionViewMode>(view =>
        {
            var row = pageObject.AddRow(spacing: Theme.SpacingXS, name: "commands").AlignChildren(Anchor.Centre)
                .PinAt(Anchor.Bottom, size: new(640, Theme.ButtonHeight), offset: new(0, Theme.SpacingXL));
            var previous = row.AddIconButton(ButtonStyle.Navigation, "left", view.GoToPreviousUnit, Theme.ButtonHeight);
            row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Auction, "seen_enough"), view.FinishAuction, 240);
            var next = row.AddIconButton(ButtonStyle.Navigation, "right", view.GoToNextUnit, Theme.ButtonHeight);
            view.arrows = [previous.Object, next.Object];
        });
        var transition = pageObject.AddFadeTransition();
        return pageObject.Add<UIPage>(page => page.transitions = [transition]);
    }
}
