namespace Vantor.UI;

/// <summary>Shows the new item of an exchange with the scout. The player can take this item, or pay for a better item.</summary>
public sealed class ScoutRewardPopup : Component
{
    const float CardWidth = 250, CardHeight = 300, FlashSeconds = 0.3f;

    public UIItemCard uiItem = null!;
    public Text collectionText = null!, nameText = null!;
    public SceneObject newTag = null!;
    public CostButtonUI retryButton = null!;
    public GroupTransition rewardTransition = null!, retryFlash = null!;

    readonly SingleTaskRunner requests = new();

    /// <summary>The kind of the item that the popup shows.</summary>
    string shownItemId = "";

    public bool IsOpen => rewardTransition.hasEntered;

    public static ScoutRewardPopup Build(SceneObject parent, ScoutTradePopup tradePopup)
    {
        var root = parent.AddChild("parcel").FillParent();
        var popup = root.Add<ScoutRewardPopup>();
        popup.rewardTransition = root.AddDialog(new(TextTables.Collection, "scout_parcel"), body => popup.BuildContent(body, tradePopup),
            width: 680, popup.Close);
        return popup;
    }

    void BuildContent(SceneObject body, ScoutTradePopup tradePopup)
    {
        var row = body.AddRow(spacing: Theme.SpacingL).SetSize(height: CardHeight);
        BuildItemCard(row);

        var column = row.AddColumn(spacing: Theme.SpacingS).SetSize(grow: 1);
        nameText = column.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        collectionText = column.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        newTag = column.AddChild("new").SetSize(height: 30);
        newTag.AddBackground(Theme.Badge);
        newTag.AddText(new LocalizedText(TextTables.Collection, "scout_new_find"), Theme.TextOnGlass with { FontSize = 15 }).FillParent(4);

        column.AddFlexibleSpace();
        column.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Collection, "scout_take_it"),
            () => tradePopup.CollectReward().Forget(), name: "take it").PressOnEnterKey();
        retryButton = column.AddCostButton(label: "", style: ButtonStyle.Navigation, name: "dig deeper");
    }

    /// <summary>Builds the card of the item, with the wrapping paper that covers it for a moment when the player gets another item.</summary>
    void BuildItemCard(SceneObject row)
    {
        uiItem = row.AddItemPresentationCard(new(CardWidth, CardHeight), new(TextTables.Pawnshop, "worth"));
        var paper = uiItem.Object.AddChild("paper").FillParent();
        paper.AddBackground(Theme.Card with { FillColour = Colour.FromHex("C99A66"), GradientBottomColour = Colour.FromHex("B58552") });
        retryFlash = paper.AddFadeTransition();
    }

    public void Open(string itemConfigId)
    {
        Fill(itemConfigId);
        rewardTransition.Show();
    }

    public void Close()
    {
        if (IsOpen)
            rewardTransition.Hide();
    }

    /// <summary>Shows the better item for which the player has paid, if the server's response to the payment was lost.</summary>
    protected override void OnStep()
    {
        if (!IsOpen || requests.IsBusy)
            return;

        var scout = GameData.Get<RuntimeScoutScriptable>();
        if (!scout.IsExchanging)
            return;

        var newItemId = scout.Data.playerExchangeRequest!.newItemConfigId;
        if (newItemId != shownItemId)
            Fill(newItemId);
    }

    /// <summary>Shows an item, its collection, and the price for a better item.</summary>
    void Fill(string itemConfigId)
    {
        shownItemId = itemConfigId;

        // the item has no id of its own yet, because it doesn't belong to the player
        var item = GameData.Items.CreateRuntimeItem(playerItemId: "", itemConfigId, acquired: GameTimeController.GetServerCurrentTime(),
            appraisalStatus: ItemValueCalculator.AppraisalStatusAfterTrade);
        uiItem.Fill(item).Forget();
        nameText.Content = item.GetItemName();
        ShowCollection(item);
        newTag.SetActive(!GameData.Catalog.HasDiscoveredItem(itemConfigId));
        FillRetryButton(item);
    }

    void ShowCollection(RuntimeItemData item)
    {
        var collection = item.Definition.GetCollection();
        collectionText.Object.SetActive(collection is not null);
        collectionText.Content = collection is null ? "" : HelperCore.GetLocalizedCollection(collection.collectionId);
    }

    /// <summary>Shows the price for a better item than this one. Hides the button if there is none.</summary>
    void FillRetryButton(RuntimeItemData item)
    {
        var exchange = GameData.Get<RuntimeScoutScriptable>().Data.playerExchangeRequest!;
        var betterItems = ItemExchangeSelector.FindItemsPricedAboveCurrentOffer(GameData.Items,
            givenItemId: exchange.itemConfigId, givenItemPrice: exchange.givenPrice, offeredItemId: item.itemConfigId);
        retryButton.Object.SetActive(betterItems.Length > 0);

        var price = GetPriceOfBetterItem(item.Definition.rarity, exchange.retriesAmount);
        retryButton.FillCheckCostButton(() => requests.RunUnlessBusy(Retry).Forget(),
            StringTables.Get(TextTables.Collection, "scout_retry"), Currencies.CreateCost(CurrencyType.HC, price));
    }

    /// <summary>Returns the price for a better item. The second one costs twice as much as the first one, the third one three times as much.</summary>
    static int GetPriceOfBetterItem(Rarity rarity, int boughtItemCount)
    {
        // in these settings, the cost to hurry up is the price of the first better item
        var firstPrice = GameData.Get<SettingsScoutScriptable>().Data.tradeItemConfig.GetHurryUpCost(rarity);
        return firstPrice * (boughtItemCount + 1);
    }

    /// <summary>Pays for a better item. Wrapping paper covers the card for a moment, until the new item is shown.</summary>
    async Task Retry()
    {
        // analytics adds this ending to the name of the purchase
        Send(new TriggerVirtualTransactionExtraInfo("_retry"));
        var scout = GameData.Get<RuntimeScoutScriptable>();
        var hasNewItem = await scout.BuyBetterItem();
        if (!hasNewItem || IsDestroyed)
            return;

        var wrappingPaper = retryFlash;
        HelperCore.TriggerAudio("scout_parcel_torn");
        wrappingPaper.Show();
        await Wait.Seconds(FlashSeconds);
        if (IsDestroyed)
            return;

        // the player may already have taken the item
        if (scout.Data.playerExchangeRequest is { } exchange)
            Fill(exchange.newItemConfigId);
        wrappingPaper.Hide();
    }
}
