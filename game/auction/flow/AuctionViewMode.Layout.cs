namespace Vantor.UI;

partial class AuctionViewMode
{
    public static UIPage Build(SceneObject canvas)
    {
        var pageObject = canvas.Child("view_mode").FillParent();
        pageObject.Add<AuctionViewMode>(view =>
        {
            var row = pageObject.Row(null, Theme.SpacingXS, name: "commands").CentreChildren()
                .PinAt(new(0.5f, 0), new(640, Theme.ButtonHeight), new(0, Theme.SpacingXL));
            row.Get<RowLayout>()!.Alignment = new(0.5f);
            var previous = row.IconButton(ButtonStyle.See, "left", view.GoToPreviousUnit, Theme.ButtonHeight);
            row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Auction, "seen_enough"), view.FinishAuction, 240);
            var next = row.IconButton(ButtonStyle.See, "right", view.GoToNextUnit, Theme.ButtonHeight);
            view.arrows = [previous.Object, next.Object];
        });
        var transition = pageObject.AddFadeTransition();
        return pageObject.Add<UIPage>(page => page.transitions = [transition]);
    }
}
