namespace Vantor.Tools;

/// <summary>A staff tool that creates offers on the global market.</summary>
public partial class GlobalMarketAddOffersTool : Component
{
    readonly List<NegotiationSaveData> newOffers = [];
    readonly IReadOnlyList<SettingsItemScriptable> items = [.. GameData.Items.items.OrderBy(static item => item.Data.id)];
    static SettingsGlobalMarketData MarketSettings => GameData.Get<SettingsGlobalMarketScriptable>().Data;

    RuntimeItemData itemData = null!;
    int minWithTaxValue, maxWithTaxValue, editValue, editLotValue;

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

        var price = itemData.Definition.price;
        minWithTaxValue = AfterTax(RoundDown(price - MarketSettings.offerConfig.percentageMinValue * price));
        maxWithTaxValue = AfterTax(RoundDown(price + MarketSettings.offerConfig.percentageMaxValue * price));
        editValue = Math.Max(1, RoundDown(MarketSettings.percentageEditValue * price));
        editLotValue = Math.Max(1, RoundDown(MarketSettings.percentageEditLotValue * price));
        (negotiationValue, taxValue) = (price, RoundDown(TaxFraction * price));
        UpdateUi();

        int AfterTax(int value) => value - RoundDown(TaxFraction * value);
    }

    static int RoundDown(float value) => (int)MathF.Floor(value);

    public void AddValue(bool lot) => ChangeSellerAmount(lot ? editLotValue : editValue);

    public void ReduceValue(bool lot) => ChangeSellerAmount(lot ? -editLotValue : -editValue);

    /// <summary>Changes the amount that the seller receives, and recalculates the price and the tax.</summary>
    void ChangeSellerAmount(int change)
    {
        var sellerAmount = Math.Clamp(SellerAmount + change, minWithTaxValue, maxWithTaxValue);
        negotiationValue = (int)MathF.Round(sellerAmount / (1 - TaxFraction));
        taxValue = negotiationValue - sellerAmount;
        UpdateUi();
    }

    public void CreateNewOffer()
    {
        newOffers.Insert(0, new(TypeNegotiation.OFFER, itemData,
            new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = negotiationValue }, taxValue)
        {
            negotiationId = Guid.NewGuid().ToString(),
            playerBuildingId = Guid.NewGuid().ToString(),
            userId = Guid.NewGuid().ToString(),
            startDateTime = default(DateTime),
            endDateTime = default(DateTime),
        });
        ShowOfferList(true);
    }

    public void CancelItem(NegotiationSaveData offer)
    {
        newOffers.Remove(offer);
        ShowOfferList(newOffers.Count > 0);
    }

    /// <summary>Sends the new offers to the server. If this fails, they are kept and can be sent again.</summary>
    public async Task AddOffers()
    {
        canvasGroup.IsInteractable = false;
        try
        {
            var answer = await QATools.QAToolsRequests.AddMarketOffers(newOffers);
            if (!answer.isSuccess)
            {
                Log.Error($"Fail add new offer. Error:{answer.response.responseCode} - {answer.response.responseInfoMessage}");
                return;
            }

            Log.Info(answer.response.responseText);
            newOffers.Clear();
            itemsDropdown.SelectedIndex = 0;
            ShowOfferList(false);
        }
        finally
        {
            canvasGroup.IsInteractable = true;
        }
    }

    public void SetActivePanel(bool active) => panel.SetActive(active);

    public void Close() => panel.SetActive(false);
}
