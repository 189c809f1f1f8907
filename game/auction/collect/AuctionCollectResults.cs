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

    /// <summary>The times when the first and the last coin of the item that was counted last reach this panel.</summary>
    double firstCoinTime, lastCoinTime;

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
        if (value == currentValue)
            return;

        // in the storage unit, the value only changes when the first coin is here
        firstCoinTime = World.Time.ScaledSeconds + (IsItemPresented ? FirstCoinSeconds : 0);
        lastCoinTime = firstCoinTime + CountSeconds;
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

    /// <summary>The place on the screen from which coins rise to this panel while a page presents an item. Null in the storage unit, where coins fly out of
    /// the items instead.</summary>
    public SceneObject? SourceOfCoins { get; set; }

    bool IsItemPresented => SourceOfCoins is not null;

    /// <summary>True until the first coin from a presented item has reached this panel.</summary>
    bool AreCoinsOnTheirWay => IsItemPresented && World.Time.ScaledSeconds < firstCoinTime;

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

        CountUp();
        SetDisplayedValue(displayedValue);
    }

    /// <summary>Brings the displayed value closer to the current one, so that both are equal when the last coin arrives.</summary>
    void CountUp()
    {
        var deltaSeconds = World.Time.DeltaSeconds;
        var secondsLeft = lastCoinTime - World.Time.ScaledSeconds;
        if (secondsLeft <= deltaSeconds)
            displayedValue = currentValue;
        else
            displayedValue += (int)((currentValue - displayedValue) * deltaSeconds / secondsLeft);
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
