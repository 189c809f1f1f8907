namespace Vantor.UI;

partial class AuctionViewMode
{
    public static UIPage Build(SceneObject canvas)
    {
        var pageObject = canvas.AddChild("view_mode").FillParent();
        pageObject.Add<AuctionViewMode>(view => view.BuildCommands(pageObject));
        var transition = pageObject.AddFadeTransition();
        return pageObject.Add<UIPage>(page => page.transitions = [transition]);
    }

    void BuildCommands(SceneObject pageObject)
    {
        var row = pageObject.AddRow(spacing: Theme.SpacingXS, name: "commands").AlignChildren(Anchor.Centre)
            .PinAt(Anchor.Bottom, size: new(640, Theme.ButtonHeight), offset: new(0, Theme.SpacingXL));
        var previous = row.AddIconButton(ButtonStyle.Navigation, "left", GoToPreviousUnit, Theme.ButtonHeight);
        row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Auction, "seen_enough"), FinishAuction, width: 240);
        var next = row.AddIconButton(ButtonStyle.Navigation, "right", GoToNextUnit, Theme.ButtonHeight);

        // both arrows are hidden later if there is only one storage unit
        arrows = [previous.Object, next.Object];
    }
}
