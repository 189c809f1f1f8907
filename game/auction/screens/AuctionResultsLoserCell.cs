namespace Vantor.UI;

/// <summary>A bidder who didn't earn the most. The background colour tells the player from the rivals.</summary>
public class AuctionResultsLoserCell : AuctionResultsBidderCell
{
    public BoxGraphic background = null!;
    public Colour playerColor = Colour.FromHex("FFE9B8"), botColor = Colour.FromHex("DCE6F2");

    public static AuctionResultsLoserCell Build(SceneObject parent) =>
        Build<AuctionResultsLoserCell>(parent, Theme.Card, static (cell, home) => cell.background = home.Get<BoxGraphic>()!);

    public override void FillView(int position, int profit, int maxProfit)
    {
        FillProfit(profit, maxProfit);
        background.Style = Theme.Card with { Fill = isPlayer ? playerColor : botColor, FillBelow = null };
    }
}
