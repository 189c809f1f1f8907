namespace Vantor.Tools;

/// <summary>A staff tool that creates offers on the global market.</summary>
public partial class GlobalMarketAddOffersTool : Component
{
    readonly List<NegotiationSaveData> newOffers = [];
    readonly IReadOnlyList<SettingsItemScriptable> items = [.. GameData.Items.items.OrderBy(static item => item.Data.id)];
    static SettingsGlobalMarketData MarketSettings => GameData.Get<SettingsGlobalMarketScriptable>().Data;

    RuntimeItemData itemData = null!;

    /// <summary>The lowest and the highest amount that the seller can receive, without the tax.</summary>
    int minWithTaxValue, maxWithTaxValue;

    int MinSellerAmount
    {
        get => minWithTaxValue;
        set => minWithTaxValue = value;
    }

    int MaxSellerAmount
    {
        get => maxWithTaxValue;
        set => maxWithTaxValue = value;
    }

    /// <summary>How much the buttons for small and for large steps change the amount that the seller receives.</summary>
    int editValue, editLotValue;

    int SmallStep
    {
        get => editValue;
        set => editValue = value;
    }

    int LargeStep
    {
        get => editLotValue;
        set => editLotValue = value;
    }

    /// <summary>The price that the buyer pays, including the tax.</summary>
    int negotiationValue;

    /// <summary>The part of the price that the seller doesn't receive.</summary>
    int taxValue;

    float TaxFraction => MarketSettings.offerConfig.percentageTax;

    int SellerAmount => negotiationValue - taxValue;

    /// <summary>Starts a new offer for an item. The index is its position in the list of all items.</summary>
    public void SetItem(int index)
    {
        itemData = GameData.Items.CreateRuntimeItemById(items[index].Data.id);
        itemData.state = ItemState.NORMAL;
        itemCard.Fill(itemData).Forget();

        // the offer begins with the item's normal price
        var price = itemData.Definition.price;
        SetSellerAmountLimits(price);
        negotiationValue = price;
        taxValue = RoundDown(TaxFraction * price);
        UpdateUi();
    }

    /// <summary>Calculates the limits of the amount that the seller can receive, and how much the buttons for small and for large steps change it.</summary>
    void SetSellerAmountLimits(int itemPrice)
    {
        var lowestPrice = RoundDown(itemPrice - MarketSettings.offerConfig.percentageMinValue * itemPrice);
        var highestPrice = RoundDown(itemPrice + MarketSettings.offerConfig.percentageMaxValue * itemPrice);
        MinSellerAmount = SubtractTax(lowestPrice);
        MaxSellerAmount = SubtractTax(highestPrice);

        SmallStep = Math.Max(1, RoundDown(MarketSettings.percentageEditValue * itemPrice));
        LargeStep = Math.Max(1, RoundDown(MarketSettings.percentageEditLotValue * itemPrice));
    }

    int SubtractTax(int price) => price - RoundDown(TaxFraction * price);

    static int RoundDown(float value) => (int)MathF.Floor(value);

    public void AddValue(bool isLargeStep) => ChangeSellerAmount(isLargeStep ? LargeStep : SmallStep);

    public void ReduceValue(bool isLargeStep) => ChangeSellerAmount(isLargeStep ? -LargeStep : -SmallStep);

    /// <summary>Changes the amount that the seller receives, and recalculates the price and the tax.</summary>
    void ChangeSellerAmount(int change)
    {
        var sellerAmount = Math.Clamp(SellerAmount + change, MinSellerAmount, MaxSellerAmount);
        negotiationValue = (int)MathF.Round(sellerAmount / (1 - TaxFraction));
        taxValue = negotiationValue - sellerAmount;
        UpdateUi();
    }

    /// <summary>Adds an offer with the chosen price to the list. It isn't sent to the server yet.</summary>
    public void CreateNewOffer()
    {
        var price = new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = negotiationValue };

        // the offer gets random IDs, because it belongs to no player
        var offer = new NegotiationSaveData(TypeNegotiation.OFFER, itemData, price, taxValue)
        {
            negotiationId = Guid.NewGuid().ToString(),
            playerBuildingId = Guid.NewGuid().ToString(),
            userId = Guid.NewGuid().ToString(),

            // the server replaces both times when it receives the offer
            startDateTime = DateTime.MinValue,
            endDateTime = DateTime.MinValue,
        };
        newOffers.Insert(0, offer);
        ShowOfferList();
    }

    public void CancelItem(NegotiationSaveData offer)
    {
        newOffers.Remove(offer);
        if (newOffers.Count > 0)
            ShowOfferList();
        else
            ShowOfferForm();
    }

    /// <summary>Sends the new offers to the server. If this fails, they are kept and can be sent again.</summary>
    public async Task AddOffers()
    {
        canvasGroup.IsInteractable = false;
        try
        {
            var result = await QATools.QAToolsRequests.AddMarketOffers(newOffers);
            if (!result.isSuccess)
            {
                Log.Error($"Fail add new offer. Error:{result.response.responseCode} - {result.response.responseInfoMessage}");
                return;
            }

            Log.Info(result.response.responseText);
            newOffers.Clear();

            // begins again with an offer for the first item
            itemsDropdown.SelectedIndex = 0;
            ShowOfferForm();
        }
        finally
        {
            canvasGroup.IsInteractable = true;
        }
    }

    public void SetActivePanel(bool active) => panel.SetActive(active);

    public void Close() => panel.SetActive(false);
}
