using Vantor.Scout;

namespace Vantor.UI;

/// <summary>State of an exchange with the scout.</summary>
public enum ScoutTradeState
{
    /// <summary>The suitcase is open, and the player can put an item into it.</summary>
    IDLE = 0,

    /// <summary>The exchange is running.</summary>
    TRADING = 1,

    /// <summary>The new item can be collected.</summary>
    FINISHED = 2,
}

/// <summary>The card on which the player exchanges an item. The player puts it into a suitcase, and later gets another item in a parcel.</summary>
public partial class ScoutTradePopup : Component
{
    const string PorterRoutine = "porter", CONFIRM_TRADE_KEY = "scout_trade_confirm",
        BACK_FROM_AUCTION = "scout_back_auction", COLLECTED_KEY = "scout_trade_collected",
        CONTINUE_BUTTON_KEY = "scout_trade_continue_button", GO_TO_COLLECTIONS_KEY = "go_to_collections", UnknownText = "???";

    public GroupTransition dialogTransition = null!;
    public SceneObject panelArea = null!, startPanel = null!, tradingPanel = null!, collectPanel = null!;
    public ScoutDialog scoutDialog = null!;
    public UICharacter dialogCharacter = null!;
    public SlotDropItem slotDropItem = null!;
    public NewInventory inventory = null!;
    public Text startTimer = null!, scoutText = null!, possibleValueText = null!;
    public TimerUI tradingTimer = null!;
    public ButtonUI startTradeButton = null!, openParcelButton = null!;
    public CostButtonUI hurryUpButton = null!;
    public AdButton adHurryUpButton = null!;
    public ScoutRewardPopup rewardPopup = null!;
    public ItemFullView itemInfoView = null!;
    public Ui3DModelView suitcase = null!;

    const float LidSeconds = 0.7f, PorterSeconds = 1.6f;

    readonly SingleTaskRunner requests = new();
    readonly Listeners enabledListeners = new();
    float lidAngle;
    bool reopensParcel;

    public ScoutTradeState State { get; private set; }

    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    static SettingsTradeItemData ExchangeSettings => GameData.Get<SettingsScoutScriptable>().Data.tradeItemConfig;

    static Rarity GivenItemRarity => GameData.Items.GetItemById(Scout.Data.playerExchangeRequest?.itemConfigId)?.Data.rarity ?? Rarity.COMMON;

    protected override void OnEnabled()
    {
        enabledListeners.Add<TriggerItemInfoRequest>(request =>
        {
            if (request.runtimeItemData is { } item)
                itemInfoView.FillView(item);
        });
        slotDropItem.InitializeSlot(1, ValidateSlotCondition, canDragBack: false, showRemoveButton: true, updatePrefab: true);
        UpdateState();
        if (reopensParcel && State == ScoutTradeState.FINISHED)
            OpenRewardScreen();
        if (State != ScoutTradeState.IDLE)
            return;

        inventory.ResetItems();
        if (Scout.repeatedItem is { } item && inventory.uiItemList.GetItemCellByItem(item) is not null)
        {
            inventory.CreateSlottedItemCell(item, slotDropItem, null, removeItemCellFromInventory: true);
            OnAddItemToTrade(item);
            ShowScoutText(BACK_FROM_AUCTION);
        }
        else
            inventory.Open();
        Scout.repeatedItem = null;
    }

    /// <summary>Cancels an unanswered question, and returns the item that the player has selected for the exchange to the inventory.</summary>
    protected override void OnDisabled()
    {
        enabledListeners.RemoveAll();
        StopRoutine(PorterRoutine);
        CancelItemDrop();
        RemoveItem();

        // if the player has only gone to the store to buy gems, the parcel will be open again when the player returns
        reopensParcel = rewardPopup.IsOpen && GameData.Pages.popupStack.Contains(ScoutFactory.SCOUT_POPUP);
        rewardPopup.Close();
        inventory.Close();
        inventory.Object.SetActive(false);
    }

    protected override void OnStep()
    {
        if (!requests.IsBusy && State == ScoutTradeState.IDLE == Scout.IsTrading)
            ApplyLostResponse();
        // moves the lid of the suitcase a little in each frame, until it is open or closed
        var targetAngle = State == ScoutTradeState.IDLE ? -104 : 0;
        if (MathF.Abs(targetAngle - lidAngle) < 0.2f || suitcase.ModelName != "scout_suitcase" || suitcase.ModelView.FindPart("lid") is not { } part)
            return;

        lidAngle += (targetAngle - lidAngle) * MathF.Min(1, 7 * World.Time.DeltaSeconds);
        part.LocalEulerAngles = new(lidAngle, 0, 0);
    }

    /// <summary>Updates the popup if the exchange has changed on the server but the response was lost.</summary>
    void ApplyLostResponse()
    {
        rewardPopup.Close();
        slotDropItem.SetSlotEmpty(destroyItem: true);
        UpdateState();
        if (State == ScoutTradeState.IDLE)
            inventory.Open();
    }

    void ShowScoutText(string key) => scoutText.Localize(new(TextTables.Collection, key));

    // --- state of the exchange

    void UpdateState()
    {
        if (!Scout.IsTrading)
        {
            startTimer.Content = UnknownText;
            ShowScoutText("scout_trade_invitation");
            ConfigureTradeState(ScoutTradeState.IDLE);
        }
        else if (!Scout.HasReward)
            ShowWaitingPanel();
        else
            ConfigureTradeState(ScoutTradeState.FINISHED);
    }

    void ShowWaitingPanel()
    {
        // shows the panel with the ad button first, because the button must be visible when its text is set
        ConfigureTradeState(ScoutTradeState.TRADING);
        var end = Scout.Data.playerExchangeRequest!.dueDateTime;
        ShowScoutText("scout_trade_underway");
        tradingTimer.SetTimer(end, () => ConfigureTradeState(ScoutTradeState.FINISHED), ExchangeSettings.GetTradeDuration(GivenItemRarity));
        hurryUpButton.FillCheckTimeHcCostButton(() => HurryUp(CurrencyType.HC, "_hurry_hc").Forget(), StringTables.Get(TextTables.Common, "hurry_up"), end);
        var (adTimeFraction, adControlId) = ExchangeSettings.GetTradeAdInfo(GivenItemRarity);
        adHurryUpButton.FillAdButton(ad =>
        {
            if (ad.isWatchedUntilEnd)
                HurryUp(CurrencyType.AD_WATCH, "_hurry_ad").Forget();
        }, adControlId);
        adHurryUpButton.SetHurryTextFromMinutes(adTimeFraction * (float)ExchangeSettings.GetTradeDuration(GivenItemRarity).TotalMinutes, end!.Value);
    }

    void ConfigureTradeState(ScoutTradeState state)
    {
        if (state != ScoutTradeState.TRADING)
            tradingTimer.StopTimer();
        StopRoutine(PorterRoutine);
        suitcase.Object.LocalScale = Vector3.One;
        State = state;
        tradingPanel.SetActive(state == ScoutTradeState.TRADING);
        collectPanel.SetActive(state == ScoutTradeState.FINISHED);
        slotDropItem.Object.SetActive(state == ScoutTradeState.IDLE);
        suitcase.ModelName = state switch
        {
            ScoutTradeState.FINISHED => "scout_parcel",
            ScoutTradeState.TRADING => "scout_ticket",
            _ => "scout_suitcase",
        };
        lidAngle = state == ScoutTradeState.IDLE ? -103 : lidAngle;
        ShowStartPanel(state == ScoutTradeState.IDLE && slotDropItem.IsOccupied());
        if (state != ScoutTradeState.IDLE)
            inventory.Close();
        inventory.Object.SetActive(state == ScoutTradeState.IDLE);
        if (state == ScoutTradeState.FINISHED)
        {
            ShowScoutText("scout_trade_back");
            Send(new OnTradeStateChange(true));
        }
    }

    // --- choice of the item

    async Task<bool> ValidateSlotCondition(SlotDropItem slot, ItemCell itemCell)
    {
        if (itemCell.runtimeItemData is not { state: ItemState.NORMAL } item)
        {
            slot.ShowMessage(new(TextTables.Common, "wrong_state"));
            return false;
        }

        if (GameData.Collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId)
            && !await AskAboutNeededItem())
            return false;

        OnAddItemToTrade(item);
        return true;
    }

    /// <summary>Asks whether the player wants to exchange an item that a collection still needs.</summary>
    async Task<bool> AskAboutNeededItem()
    {
        var answerSource = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        scoutDialog.answer = answerSource.SetResult;
        scoutDialog.continueButton.FillButton(ProceedTrade, StringTables.Get(TextTables.Collection, CONTINUE_BUTTON_KEY));
        scoutDialog.redirectButton.FillButton(GoToCollection, StringTables.Get(TextTables.College, GO_TO_COLLECTIONS_KEY));
        scoutDialog.cancelButton.FillButton(CancelItemDrop, StringTables.Get(TextTables.Collection, "scout_keep_it"));
        scoutDialog.FillDialog(CONFIRM_TRADE_KEY, showArrow: false, showButtons: true);
        dialogCharacter.FillCharacter(CharacterType.DOZAVEVI, ExpressionType.NONE).Forget();
        dialogTransition.DoTween(true);
        return await answerSource.Task;
    }

    public void ProceedTrade() => AnswerQuestion(true);

    public void CancelItemDrop() => AnswerQuestion(false);

    void AnswerQuestion(bool isAccepted)
    {
        dialogTransition.DoTween(false);
        var onAnswer = scoutDialog.answer;
        scoutDialog.answer = null;
        onAnswer?.Invoke(isAccepted);
    }

    public void GoToCollection()
    {
        CancelItemDrop();
        Scout.SelectSearch(null, "");
        Send(new TriggerClosePopup());
        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, true, true);
    }

    void OnAddItemToTrade(RuntimeItemData item)
    {
        startTimer.Content = HelperConvertAndFormat.TimeSpanToTimeText(ExchangeSettings.GetTradeDuration(item.Definition.rarity)) ?? UnknownText;
        possibleValueText.Localize(new(TextTables.Collection, "scout_trade_brings"),
            HelperConvertAndFormat.FormatNumber(ItemExchangeSelector.GetHighestReceivableItemPrice(GameData.Items, item.itemConfigId, item.price)));

        // replaces the text about the last exchange
        ShowScoutText("scout_trade_invitation");
        ShowStartPanel(true);
        inventory.Close();
    }

    public void RemoveItem()
    {
        if (slotDropItem.GetItemCell().NullIfDestroyed() is not null)
        {
            slotDropItem.SetSlotEmpty(destroyItem: true);
            inventory.ResetItems();
        }

        startTimer.Content = UnknownText;
        ShowStartPanel(false);
    }

    /// <summary>Shows how long the exchange takes and what the new item can be worth. Both are known once an item is in the suitcase.</summary>
    void ShowStartPanel(bool hasItem)
    {
        startPanel.SetActive(hasItem);
        panelArea.SetActive(hasItem || State != ScoutTradeState.IDLE);
    }

    // --- requests, only one at a time

    Task SendOnce(Func<Task<bool>> request, Action onSuccess) => requests.RunUnlessBusy(async () =>
    {
        if (await request() && !IsDestroyed)
            onSuccess();
    });

    public async Task StartTrade()
    {
        if (slotDropItem.GetItemCell()?.runtimeItemData is { } item)
            await SendOnce(() => Scout.StartExchange(item.playerItemId), () =>
            {
                HelperCore.TriggerAudio("scout_suitcase_shut");
                slotDropItem.SetSlotEmpty(destroyItem: true);
                ShowWaitingPanel();
                StartRoutine(PorterRoutine, PlayPorterAnimation());
            });
    }

    /// <summary>Plays the animation in which the suitcase closes and a porter carries it away. A ticket then takes its place.</summary>
    IEnumerator PlayPorterAnimation()
    {
        suitcase.ModelName = "scout_suitcase";
        yield return LidSeconds;
        suitcase.ModelName = "scout_porter";
        suitcase.TurnDegrees = 200;
        HelperCore.TriggerAudio("flea_steps");
        for (var elapsedSeconds = 0f; elapsedSeconds < PorterSeconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            var progress = elapsedSeconds / PorterSeconds;
            suitcase.Object.LocalScale = new(1.5f * (1 - progress * progress));
            suitcase.TurnDegrees = 200 + 7 * MathF.Sin(elapsedSeconds * 9);
            yield return null;
        }

        suitcase.Object.LocalScale = Vector3.One;
        suitcase.ModelName = "scout_ticket";
    }

    Task HurryUp(CurrencyType currency, string extraInfo)
    {
        Send(new TriggerVirtualTransactionExtraInfo(extraInfo));
        return SendOnce(() => Scout.HurryUp(currency), UpdateState);
    }

    public void OpenRewardScreen()
    {
        if (!GameData.Inventory.HasSpace())
        {
            InventoryFullPopup.Open();
            return;
        }

        HelperCore.TriggerAudio("scout_parcel_torn");
        suitcase.ModelView.ModelStateName = "torn";
        rewardPopup.Open(Scout.Data.playerExchangeRequest!.newItemConfigId);
    }

    public async Task CollectReward()
    {
        if (Scout.Data.playerExchangeRequest is not { } trade)
            return;

        await SendOnce(Scout.FinishExchange, () =>
        {
            Send(new OnTradeStateChange(false));
            Send(new OnTradeStarted(trade.newItemConfigId,
                GetCollectionName(trade.newItemConfigId), trade.itemConfigId, GetCollectionName(trade.itemConfigId)));
            rewardPopup.Close();
            inventory.ResetItems();
            UpdateState();
            ShowScoutText(COLLECTED_KEY);
            inventory.Open();
        });
    }

    static string GetCollectionName(string itemConfigId) =>
        GameData.Items.GetItemById(itemConfigId)?.Data.GetCollection() is { } collection ? HelperCore.GetLocalizedCollection(collection.collectionId) : "";
}
