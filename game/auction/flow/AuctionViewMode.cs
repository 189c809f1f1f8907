namespace Vantor.UI;

/// <summary>Leads somebody who only looks from unit to unit.</summary>
static class AuctionViewMode
{
    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("view_mode").Filling();
        var row = home.Row(null, Theme.Gap, name: "commands").Centred();
        row.Pinned(new(0.5f, 0), new(640, Theme.ButtonHeight), new(0, Theme.Far));
        row.Get<RowGroup>()!.Alignment = new(0.5f);
        row.IconButton(Style.See, "left", static () => Choose(AuctionViewModeCommand.Previous), Theme.ButtonHeight);
        row.ActionButton(Style.Buy, new LocalizedText(Texts.Auction, "seen_enough"), static () => Choose(AuctionViewModeCommand.Finish), 240);
        row.IconButton(Style.See, "right", static () => Choose(AuctionViewModeCommand.Next), Theme.ButtonHeight);
        var shown = home.Fading();
        return home.Add<UIPage>(page => page.transitions = [shown]);
    }

    static void Choose(AuctionViewModeCommand command) => Send(new OnAuctionViewModeCommandChosen(command));
}
