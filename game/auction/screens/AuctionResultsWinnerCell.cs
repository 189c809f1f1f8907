namespace Vantor.UI;

/// <summary>The bidder who earned the most, with a glow around the cell.</summary>
public class AuctionResultsWinnerCell : AuctionResultsBidderCell
{
    public SceneObject botGlow = null!, playerGlow = null!;

    public static AuctionResultsWinnerCell Build(SceneObject parent) => Build<AuctionResultsWinnerCell>(parent, Theme.Card, static (cell, home) =>
    {
        cell.botGlow = Glow(home, Theme.Blue);
        cell.playerGlow = Glow(home, Theme.Orange);
    });

    static SceneObject Glow(SceneObject home, Colour colour)
    {
        var glow = home.Child("glow").FillParent(-4);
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
