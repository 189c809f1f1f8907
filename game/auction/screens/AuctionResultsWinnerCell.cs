namespace Vantor.UI;

/// <summary>The cell of the bidder with the highest profit, with a glow around it.</summary>
public class AuctionResultsWinnerCell : AuctionResultsBidderCell
{
    public SceneObject botGlow = null!, playerGlow = null!;

    public static AuctionResultsWinnerCell Build(SceneObject parent) => Build<AuctionResultsWinnerCell>(parent, Theme.Card, static (cell, root) =>
    {
        cell.botGlow = AddGlow(root, Theme.Blue);
        cell.playerGlow = AddGlow(root, Theme.Orange);
    });

    static SceneObject AddGlow(SceneObject parent, Colour colour)
    {
        var glow = parent.AddChild("glow").FillParent(-4);
        glow.Add<BoxGraphic>(shape => shape.Style = Theme.SelectionFrame with { BorderColour = colour });
        return glow;
    }

    public override void FillView(int position, int profit, int maxProfit)
    {
        FillProfit(profit, maxProfit);
        playerGlow.SetActive(isPlayer);
        botGlow.SetActive(!isPlayer);
    }
}
