namespace Vantor.UI;

/// <summary>A cell that shows a bidder in a list of auction results, with a portrait and a bar for the profit.</summary>
public partial class AuctionResultsBidderCell : Component
{
    const string BROKE_EVEN = "broke_even", User = "user";
    const float MinBarFill = 0.1f;

    public Text nameText = null!, profitText = null!, experienceText = null!;
    public SceneObject xpContainer = null!;
    public FillBar barFillImage = null!;
    public BoxGraphic barGradientImage = null!;

    /// <summary>The colours of the profit bar for a loss.</summary>
    public Colour negativeProfit01 = new(1, 0, 0), negativeProfit02 = new(1, 0, 0);
    public UIBidderThumb uiBidderThumb = null!;

    protected bool isPlayer { get; private set; }

    /// <summary>Shows the player's result. Only the player's cell has a name and the gained experience.</summary>
    /// <param name="maxProfit">The highest profit of all bidders, which decides the length of the bar.</param>
    public Task FillPlayerView(int profit, int experience, int maxProfit)
    {
        isPlayer = true;
        nameText.Object.SetActive(true);
        xpContainer.SetActive(experience > 0);
        var upArrow = HelperConvertAndFormat.GetTextIcon(EnumIcons.UP);
        experienceText.Content = $"{experience} {upArrow}";

        // no kind of cell shows the position
        FillView(position: 0, profit, maxProfit);
        return uiBidderThumb.LoadBidderIcon(User);
    }

    public Task FillBotView(int position, int profit, string bidderName, int maxProfit)
    {
        isPlayer = false;
        FillView(position, profit, maxProfit);
        xpContainer.SetActive(false);
        nameText.Object.SetActive(false);
        return uiBidderThumb.LoadBidderIcon(bidderName);
    }

    public virtual void FillView(int position, int profit, int maxProfit) => FillProfit(profit, maxProfit);

    /// <summary>Shows a bidder's profit as a number and as a bar. A loss only changes the colours of the bar, not its length.</summary>
    protected void FillProfit(int profit, int maxProfit)
    {
        profitText.Content = profit == 0 ? StringTables.Get(TextTables.Auction, BROKE_EVEN) : HelperConvertAndFormat.FormatNumber(profit);
        if (profit < 0)
            SetBarColours(top: negativeProfit01, bottom: negativeProfit02);
        else
            barFillImage.SetTargetFillValue(GetBarLength(profit, maxProfit));
    }

    void SetBarColours(Colour top, Colour bottom) =>
        barGradientImage.Style = barGradientImage.Style with { FillColour = top, GradientBottomColour = bottom };

    /// <summary>Returns the length of the bar, from 0 to 1. The highest profit of all bidders fills the bar. Even the smallest profit is visible.</summary>
    static float GetBarLength(int profit, int maxProfit) => profit == 0 ? 0 : MathF.Max((float)profit / maxProfit, MinBarFill);
}
