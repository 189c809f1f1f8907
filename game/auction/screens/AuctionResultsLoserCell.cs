namespace Vantor.UI;

/// <summary>Has the player's colour or that of his rivals.</summary>
public class AuctionResultsLoserCell : AuctionResultsBidderCell
{
    public Shape background = null!;
    public Colour playerColor = Colour.FromHex("FFE9B8"), botColor = Colour.FromHex("DCE6F2");

    public static AuctionResultsLoserCell Build(SceneObject parent) => Build<AuctionResultsLoserCell>(parent, Theme.Card, static (cell, home) => cell.background = home.Get<Shape>()!);

    public override void FillView(int position, int profit, int maxProfit)
    {
        FillProfit(profit, maxProfit);
        background.Style = Theme.Card with { Fill = isPlayer ? playerColor : botColor, FillBelow = null };
    }
}
