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
    string shownItemId = "";

    public bool IsOpen => rewardTransition.hasEntered;

    public static ScoutRewardPopup Build(SceneObject parent, ScoutTradePopup tradePopup)
    {
        var root = parent.AddChild("parcel").FillParent();
        var popup = root.Add<ScoutRewardPopup>();
        popup.rewardTransition = (GroupTransition)root.AddDialog(new(TextTables.Collection, "scout_parcel"), body => body.AddRow(row =>
        {
            popup.uiItem = row.AddItemPresentationCard(new(CardWidth, CardHeight), new(TextTables.Pawnshop, "worth"));
            var paper = popup.uiItem.Object.AddChild("paper").FillParent();
            paper.AddBackground(Theme.Card with { FillColour = Colour.FromHex("C99A66"), GradientBottomColour = Colour.FromHex("B58552") });
            popup.retryFlash = paper.AddFadeTransition();
            row.AddColumn(words =>
            {
                popup.nameText = words.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
                popup.collectionText = words.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
                var tag = words.AddChild("new").SetSize(height: 30);
                tag.AddBackground(Theme.Badge);
                tag.AddText(new LocalizedText(TextTables.Collection, "scout_new_find"), Theme.TextOnGlass with { FontSize = 15 }).FillParent(4);
                popup.newTag = tag;
                words.AddFlexibleSpace();
                words.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Collection, "scout_take_it"),
                    () => tradePopup.CollectReward().Forget(), name: "take it").PressOnEnterKey();
                popup.retryButton = words.AddCostButton("", style: ButtonStyle.Navigation, name: "dig deeper");
            }, Theme.SpacingS).SetSize(grow: 1);
        }, Theme.SpacingL).SetSize(height: CardHeight), width: 680, popup.Close);
        return popup;
    }

    public void Open(string itemConfigId)
    {
        Fill(itemConfigId);
        rewardTransition.DoTween(true);
    }

    public void Close()
    {
        if (IsOpen)
            rewardTransition.DoTween(false);
    }

    /// <summary>
    /// Updates the popup if the scout now has another item for the player. This happens if the server's response to a payment was lost.
    /// </summary>
    protected override void OnStep()
    {
        if (IsOpen && !requests.IsBusy
            && GameData.Get<RuntimeScoutScriptable>() is { IsTrading: true, Data.playerExchangeRequest.newItemConfigId: var newItemId }
            && newItemId != shownItemId)
            Fill(newItemId);
    }

    void Fill(string itemConfigId)
    {
        shownItemId = itemConfigId;
        var item = GameData.Items.CreateRuntimeItem("", itemConfigId, GameTimeController.GetServerCurrentTime(),
            appraisalStatus: ItemValueCalculator.AppraisalStatusAfterTrade);
        uiItem.Fill(item).Forget();
        nameText.Content = item.GetItemName();
        var collection = item.Definition.GetCollection();
        collectionText.Object.SetActive(collection is not null);
        collectionText.Content = collection is null ? "" : HelperCore.GetLocalizedCollection(collection.collectionId);
        newTag.SetActive(!GameData.Catalog.HasDiscoveredItem(itemConfigId));
        var trade = GameData.Get<RuntimeScoutScriptable>().Data.playerExchangeRequest!;
        retryButton.Object.SetActive(
            ItemExchangeSelector.FindItemsPricedAboveCurrentOffer(GameData.Items,
                trade.itemConfigId, trade.givenPrice, itemConfigId).Length > 0);
        var price = GameData.Get<SettingsScoutScriptable>().Data.tradeItemConfig.GetHurryUpCost(item.Definition.rarity) * (trade.retriesAmount + 1);
        retryButton.FillCheckCostButton(() => requests.RunUnlessBusy(Retry).Forget(),
            StringTables.Get(TextTables.Collection, "scout_retry"), Currencies.CreateCost(CurrencyType.HC, price));
    }

    async Task Retry()
    {
        Send(new TriggerVirtualTransactionExtraInfo("_retry"));
        var scout = GameData.Get<RuntimeScoutScriptable>();
        if (!await scout.HurryUp(CurrencyType.NONE) || IsDestroyed)
            return;

        HelperCore.TriggerAudio("scout_parcel_torn");
        retryFlash.DoTween(true);
        await Wait.Seconds(FlashSeconds);
        if (IsDestroyed || scout.Data.playerExchangeRequest is not { } trade)
            return;

        Fill(trade.newItemConfigId);
        retryFlash.DoTween(false);
    }
}
