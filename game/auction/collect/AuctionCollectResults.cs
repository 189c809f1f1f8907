namespace Vantor;

/// <summary>The panel that compares the value of the items collected from a storage unit with the price paid for it.</summary>
public partial class AuctionCollectResults : Component
{
    const string COST_KEY = "collect_results_cost";

    // the value at which the bar is full, as a multiple of the price paid for the storage unit
    const float BarLengthFactor = 1.25f;

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplayScriptable = new();
    public UIPage uiPage = null!;
    public Text costText = null!;
    public FillBar valueBar = null!;
    public Text valueText = null!, profitText = null!;
    public BaseTransition moneyTransition = null!, profitTransition = null!;
    public BoxGraphic barGradient = null!;
    public List<SceneObject> moneyParticles = [];
    public CanvasGroup canvasGroup = null!;
    public AuctionCollectContainerView profitRingView = null!;

    int cost, displayedValue;

    public int currentValue { get; private set; }

    protected override void OnCreated() => runtimeGameplayScriptable.Value.Data.auctionCollectResults = this;

    public void Reset()
    {
        moneyTransition.Hide();
        profitTransition.Hide();
        moneyParticles.ForEach(static part => part.SetActive(false));
        displayedValue = currentValue = 0;
        SetDisplayedValue(0);
    }

    public void UpdateCost(int cost)
    {
        this.cost = cost;
        costText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, COST_KEY), HelperConvertAndFormat.FormatNumber(cost));
    }

    public void UpdateValue(int value) => currentValue = value;

    /// <summary>Opens or closes this panel.</summary>
    public void Toggle(bool doShow)
    {
        if (doShow)
        {
            uiPage.DoPageOpen();
            return;
        }

        uiPage.DoPageClose();

        // hides the profit. Also ends the counting of the displayed value, because each counted value above the paid price shows the profit again
        displayedValue = currentValue;
        moneyTransition.Hide();
        profitTransition.Hide();
    }

    public void SetCanvasVisibility(bool isVisible) => canvasGroup.Alpha = isVisible ? 1 : 0;

    protected override void OnStep()
    {
        // the displayed value counts up to the current one only while the page is open
        if (displayedValue == currentValue || !uiPage.isPageEnabled)
            return;

        // counts fast at first, and slowly at the end
        var difference = currentValue - displayedValue;
        var step = MathF.Max(MathF.Abs(difference) / 20f, 10);
        if (MathF.Abs(difference) <= step)
            displayedValue = currentValue;
        else
            displayedValue = (int)(displayedValue + MathF.Sign(difference) * step);
        SetDisplayedValue(displayedValue);
    }

    /// <summary>Shows a value as a number and on the bar. If it is above the paid price, the bar turns to gold and the profit appears.</summary>
    public void SetDisplayedValue(int value)
    {
        var valueOfFullBar = Math.Max(1, (int)(cost * BarLengthFactor));
        valueBar.SetTargetFillValue(Math.Clamp(value / (float)valueOfFullBar, 0, 1));
        valueText.Content = HelperConvertAndFormat.FormatNumber(value);
        barGradient.Style = GetBarStyle(value);

        var profit = value - cost;
        if (profit <= 0)
            return;

        profitText.Content = $"+{HelperConvertAndFormat.FormatNumber(profit)}";
        if (!profitTransition.hasEntered)
        {
            profitTransition.Show();
            moneyTransition.Show();
        }

        // a large profit lets coins fall down the screen
        if (value > valueOfFullBar)
            moneyParticles.ForEach(static coin => coin.SetActive(true));
    }

    BoxStyle GetBarStyle(int value)
    {
        if (value > cost)
            return profitBarStyle;

        var isAboveHalfOfCost = value * 2 > cost;
        return isAboveHalfOfCost ? nearProfitBarStyle : lossBarStyle;
    }
}
