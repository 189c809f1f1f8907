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
    public AuctionCollectContainerView profitRingView = null!;

    /// <summary>Shows coins, or the face of the rival whose account this is.</summary>
    Image ownerPicture = null!;
    int cost, displayedValue;

    /// <summary>The time when the first of the coins that rise from a presented item reaches this panel.</summary>
    double coinArrivalTime;

    public int currentValue { get; private set; }

    protected override void OnCreated() => runtimeGameplayScriptable.Value.Data.auctionCollectResults = this;

    public void Reset()
    {
        moneyTransition.Hide();
        profitTransition.Hide();
        moneyParticles.ForEach(static part => part.SetActive(false));
        displayedValue = currentValue = 0;
        valueBar.ResetBar();
        SetDisplayedValue(0);
    }

    /// <param name="rivalFace">The face of the rival who has bought the storage unit, or null if the player has bought it.</param>
    public void ShowOwner(Picture? rivalFace) => ownerPicture.Picture = rivalFace ?? Icons.Get("sc");

    public void UpdateCost(int cost)
    {
        this.cost = cost;
        costText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, COST_KEY), HelperConvertAndFormat.FormatNumber(cost));
        ShowDifferenceFromCost(displayedValue);
    }

    public void UpdateValue(int value)
    {
        if (value != currentValue)
            coinArrivalTime = World.Time.ScaledSeconds + FirstCoinSeconds;
        currentValue = value;
    }

    /// <summary>Shows on the ring and beside it how far a value is above or below the paid price.</summary>
    void ShowDifferenceFromCost(int value) => profitRingView.UpdateView(value, cost, profitValue: value - cost);

    public void Toggle(bool doShow)
    {
        if (doShow)
            ShowPanel();
        else
            HidePanel();
    }

    public void ShowPanel() => uiPage.DoPageOpen();

    public void HidePanel()
    {
        uiPage.DoPageClose();

        // stops the counting, because it would show the profit again
        displayedValue = currentValue;
        moneyTransition.Hide();
        profitTransition.Hide();
    }

    /// <summary>True while a page presents an item. Its money then rises to this panel. In the storage unit, coins fly out of the items instead.</summary>
    public bool IsItemPresented { get; set; }

    /// <summary>True until the first coin from a presented item has reached this panel.</summary>
    bool AreCoinsOnTheirWay => IsItemPresented && World.Time.ScaledSeconds < coinArrivalTime;

    protected override void OnStep()
    {
        // the displayed value counts up to the current one only while the page is open
        if (displayedValue == currentValue || !uiPage.isPageEnabled)
            return;

        if (AreCoinsOnTheirWay)
        {
            ShowRisingCoins();
            return;
        }

        // each frame adds a twentieth of the remaining difference, but at least 10. So it counts fast at first, and slowly at the end
        var difference = currentValue - displayedValue;
        var step = MathF.Max(MathF.Abs(difference) / 20f, 10);
        var isLastStep = MathF.Abs(difference) <= step;
        if (isLastStep)
            displayedValue = currentValue;
        else
            displayedValue = (int)(displayedValue + MathF.Sign(difference) * step);
        SetDisplayedValue(displayedValue);
    }

    /// <summary>Shows a value as a number and on the bar. If it is above the paid price, also shows the profit.</summary>
    public void SetDisplayedValue(int value)
    {
        var valueOfFullBar = Math.Max(1, (int)(cost * BarLengthFactor));
        valueBar.SetTargetFillValue(Math.Clamp(value / (float)valueOfFullBar, 0, 1));
        valueText.Content = HelperConvertAndFormat.FormatNumber(value);
        barGradient.Style = GetBarStyle(value);
        ShowDifferenceFromCost(value);

        var profit = value - cost;
        if (profit > 0)
            ShowProfit(profit);
    }

    void ShowProfit(int profit)
    {
        profitText.Content = $"+{HelperConvertAndFormat.FormatNumber(profit)}";
        if (!profitTransition.hasEntered)
            profitTransition.Show();
    }

    void ShowRisingCoins()
    {
        if (moneyTransition.hasEntered)
            return;

        moneyTransition.Show();
        moneyParticles.ForEach(static coin => coin.SetActive(true));
    }

    /// <summary>Returns the colours of the bar: red up to half of the paid price, orange up to the price, and gold above it.</summary>
    BoxStyle GetBarStyle(int value)
    {
        if (value > cost)
            return profitBarStyle;

        var isAboveHalfOfCost = value * 2 > cost;
        return isAboveHalfOfCost ? nearProfitBarStyle : lossBarStyle;
    }
}
