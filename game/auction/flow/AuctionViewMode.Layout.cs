namespace Vantor.UI;

partial class AuctionViewMode
{
    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("view_mode").Filling();
        home.Add<AuctionViewMode>(view =>
        {
            var row = home.Row(null, Theme.Gap, name: "commands").Centred().Pinned(new(0.5f, 0), new(640, Theme.ButtonHeight), new(0, Theme.Far));
            row.Get<RowGroup>()!.Alignment = new(0.5f);
            var previous = row.IconButton(Style.See, "left", view.GoToPreviousUnit, Theme.ButtonHeight);
            row.ActionButton(Style.Buy, new LocalizedText(Texts.Auction, "seen_enough"), view.FinishAuction, 240);
            var next = row.IconButton(Style.See, "right", view.GoToNextUnit, Theme.ButtonHeight);
            view.arrows = [previous.Object, next.Object];
        });
        var shown = home.Fading();
        return home.Add<UIPage>(page => page.transitions = [shown]);
    }
}
