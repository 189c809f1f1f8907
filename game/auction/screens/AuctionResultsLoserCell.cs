namespace Vantor.UI;

/// <summary>The cell of a bidder who didn't have the highest profit. The player's cell has another background colour than those of the rivals.</summary>
public class AuctionResultsLoserCell : AuctionResultsBidderCell
{
    public BoxGraphic background = null!;
    public Colour playerColor = Colour.FromHex("FFE9B8"), botColor = Colour.FromHex("DCE6F2");

    public static AuctionResultsLoserCell Build(SceneObject parent) =>
        Build<AuctionResultsLoserCell>(parent, Theme.Card, static (cell, root) => cell.background = root.Get<BoxGraphic>()!);

    public override void FillView(int position, int profit, int maxProfit)
    {
        FillProfit(profit, maxProfit);
        background.Style = Theme.Card with { FillColour = isPlayer ? playerColor : botColor, GradientBottomColour = null };
    }
}
