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
    const string StageRoutine = "stage", ReactionRoutine = "reaction", CONFIRM_TRADE_KEY = "scout_trade_confirm",
        TornState = "torn", ClockModelName = "scout_clock", BACK_FROM_AUCTION = "scout_back_auction", COLLECTED_KEY = "scout_trade_collected",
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
    public Ui3DModelView porter = null!, movingItem = null!;

    /// <summary>The model in the middle of the picture: the suitcase, a clock while an exchange is running, or the parcel with the new item.</summary>
    public Ui3DModelView stageModel = null!;

    /// <summary>The scout's picture at the left of the card.</summary>
    public UICharacter scout = null!;

    /// <summary>How long the lid of the suitcase needs to close.</summary>
    const float LidSeconds = 0.7f;

    /// <summary>How long an item flies between the inventory and the suitcase.</summary>
    const float ItemFlightSeconds = 0.5f;

    /// <summary>How long the porter keeps each posture while he bends down and rises again.</summary>
    const float PostureSeconds = 0.12f;

    /// <summary>The places of the models in the picture. X and Y are the distance from its middle, and Z is the size of the model.</summary>
    static readonly Vector3 suitcasePlace = new(0, -28, 1),
        clockAbovePicture = new(0, 230, 0.85f), clockPlace = new(0, -20, 0.85f),
        itemOnCard = new(0, 36, 0.8f), itemInSuitcase = new(-6, -28, 0.44f),
        itemInParcel = new(0, -40, 0.3f), itemAboveParcel = new(0, 42, 1),
        porterLeftOfPicture = new(-300, 137, 2), porterAtSuitcase = new(-16, 137, 2), porterRightOfPicture = new(310, 137, 2);

    /// <summary>Where the porter carries the suitcase: the distance from the middle of the porter, the height in the picture, and the size.</summary>
    static readonly Vector3 carriedSuitcasePlace = new(-62, -25, 0.81f);

    /// <summary>Angle of the suitcase's open lid, in degrees. 0 is closed.</summary>
    const float OpenLidAngle = -104;

    /// <summary>How fast the lid moves. In each second, it moves by this number × the angle that is left, so it becomes slower near the end.</summary>
    const float LidSpeed = 7, MaxLidDegreesPerSecond = 230;

    /// <summary>The angle from which the porter is seen, in degrees, so that he looks to the right.</summary>
    const float PorterAngle = -65;

    /// <summary>The speed of the porter in the picture, in units of the layout, and the speed of his legs.</summary>
    const float PorterUnitsPerSecond = 490, PorterMetresPerSecond = 2;

    readonly SingleTaskRunner requests = new();
    readonly Listeners enabledListeners = new();
    float lidAngle;

    /// <summary>Where the item was on the screen that the player is putting into the suitcase. Null if there is none.</summary>
    Vector3? chosenItemPosition;

    /// <summary>True while the player's item falls into the open suitcase.</summary>
    bool isPacking;

    /// <summary>True from the tap on the closed parcel until the popup with the new item opens.</summary>
    bool isOpeningParcel;

    /// <summary>True if the popup with the new item was open when the player went to the store. It opens again when the player returns.</summary>
    bool mustReopenRewardPopup;

    public ScoutTradeState State { get; private set; }

    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    static SettingsTradeItemData ExchangeSettings => GameData.Get<SettingsScoutScriptable>().Data.tradeItemConfig;

    /// <summary>The rarity of the item that the player has given to the scout.</summary>
    static Rarity GivenItemRarity => GameData.Items.GetItemById(Scout.Data.playerExchangeRequest?.itemConfigId)?.Data.rarity ?? Rarity.COMMON;

    protected override void OnEnabled()
    {
        enabledListeners.Add<TriggerItemInfoRequest>(ShowItemDetails);
        InitializeSuitcaseSlot();
        UpdateState();
        if (State == ScoutTradeState.IDLE)
            ShowItemsToExchange();

        // the player returns from the store, for example after buying gems for a better item
        if (State == ScoutTradeState.FINISHED && mustReopenRewardPopup)
            OpenRewardScreen();
    }

    /// <summary>Lets the player drag an item into the suitcase, and take it out again with a button.</summary>
    void InitializeSuitcaseSlot() =>
        slotDropItem.InitializeSlot(slotNumber: 1, ValidateSlotCondition, canDragBack: false, showRemoveButton: true, updatePrefab: true);

    void ShowItemDetails(TriggerItemInfoRequest request)
    {
        if (request.runtimeItemData is { } item)
            itemInfoView.FillView(item);
    }

    /// <summary>Opens the inventory. If the scout has suggested to exchange a certain item, puts this item into the suitcase instead.</summary>
    void ShowItemsToExchange()
    {
        inventory.ResetItems();
        var suggestedItem = Scout.repeatedItem;
        var isInInventory = suggestedItem is not null && inventory.uiItemList.GetItemCellByItem(suggestedItem) is not null;
        if (isInInventory)
            PutIntoSuitcase(suggestedItem!);
        else
            inventory.Open();
    }

    /// <summary>Moves an item from the inventory into the suitcase, without the player dragging it there.</summary>
    void PutIntoSuitcase(RuntimeItemData item)
    {
        inventory.CreateSlottedItemCell(item, slotDropItem, startDrag: null, removeItemCellFromInventory: true);
        OnAddItemToTrade(item);

        // the scout says that the item is already packed
        ShowScoutText(BACK_FROM_AUCTION);
    }

    /// <summary>Closes everything that belongs to the card. An item in the suitcase returns to the inventory.</summary>
    protected override void OnDisabled()
    {
        enabledListeners.RemoveAll();
        ResetStage();
        CancelItemDrop();
        RemoveItem();

        mustReopenRewardPopup = rewardPopup.IsOpen && WillPlayerReturn;
        rewardPopup.Close();
        inventory.Close();
        inventory.Object.SetActive(false);
    }

    /// <summary>True while the scout's popup is only covered, for example by the store. A closed popup isn't in this stack.</summary>
    static bool WillPlayerReturn => GameData.Pages.popupStack.Contains(ScoutFactory.SCOUT_POPUP);

    protected override void OnStep()
    {
        // the card normally changes with the server's response. If the response was lost, the player's data has changed, but not the card
        var isExchangeShown = State != ScoutTradeState.IDLE;
        var isCardOutdated = !requests.IsBusy && isExchangeShown != Scout.IsExchanging;
        if (isCardOutdated)
            UpdateOutdatedCard();
        MoveLid();

        // the button to open the parcel is hidden while the parcel opens, and while its item is shown
        collectPanel.SetActive(State == ScoutTradeState.FINISHED && !isOpeningParcel && !rewardPopup.IsOpen);

        // the player may have paid for a better item than the one that came out of the parcel
        if (State == ScoutTradeState.FINISHED && Scout.Data.playerExchangeRequest is { } exchange)
            SetMovingItem(exchange.newItemConfigId);
    }

    /// <summary>True if the player has opened the parcel, but not taken the new item yet.</summary>
    bool IsParcelOpen => stageModel.ModelView.ModelStateName == TornState;

    /// <summary>Moves the lid of the suitcase or the parcel a little, until it is open or closed.</summary>
    void MoveLid()
    {
        var mustBeOpen = State == ScoutTradeState.IDLE || isPacking || IsParcelOpen;
        var targetAngle = mustBeOpen ? OpenLidAngle : 0;
        var degreesLeft = targetAngle - lidAngle;
        var hasReachedTarget = MathF.Abs(degreesLeft) < 0.2f;
        if (hasReachedTarget)
            return;

        // the clock has no lid
        var lid = stageModel.ModelView.FindPart("lid");
        if (lid is null)
            return;

        // near the end, the lid becomes slower and slower. At the start, maxDegrees limits its speed
        var degrees = degreesLeft * MathF.Min(1, LidSpeed * World.Time.DeltaSeconds);
        var maxDegrees = MaxLidDegreesPerSecond * World.Time.DeltaSeconds;
        lidAngle += Math.Clamp(degrees, -maxDegrees, maxDegrees);
        lid.LocalEulerAngles = new(lidAngle, 0, 0);
    }

    /// <summary>Shows the current state of the exchange, after the server's response to the last request was lost.</summary>
    void UpdateOutdatedCard()
    {
        rewardPopup.Close();
        slotDropItem.SetSlotEmpty(destroyItem: true);
        ShowExchangeState();
        if (State == ScoutTradeState.IDLE)
            inventory.Open();
    }

    void ShowScoutText(string key) => scoutText.Localize(new(TextTables.Collection, key));

    // --- state of the exchange

    void UpdateState() => ShowExchangeState();

    /// <summary>Shows the current state of the exchange: the new item has arrived, the exchange is running, or there is none.</summary>
    void ShowExchangeState()
    {
        if (Scout.HasReward)
            ConfigureTradeState(ScoutTradeState.FINISHED);
        else if (Scout.IsExchanging)
            ShowRunningExchange();
        else
            ShowInvitation();
    }

    /// <summary>Invites the player to choose an item for an exchange.</summary>
    void ShowInvitation()
    {
        startTimer.Content = UnknownText;
        ShowScoutText("scout_trade_invitation");
        ConfigureTradeState(ScoutTradeState.IDLE);
    }

    /// <summary>Shows the remaining time of the exchange, and the buttons that shorten it.</summary>
    void ShowRunningExchange()
    {
        // comes first, because the ad button must be visible when its label is set
        ConfigureTradeState(ScoutTradeState.TRADING);
        ShowScoutText("scout_trade_underway");

        var endTime = Scout.Data.playerExchangeRequest!.dueDateTime;
        var duration = ExchangeSettings.GetTradeDuration(GivenItemRarity);
        tradingTimer.SetTimer(endTime, callback: () => ConfigureTradeState(ScoutTradeState.FINISHED), totalTime: duration);
        hurryUpButton.FillCheckTimeHcCostButton(HurryUpForGems, StringTables.Get(TextTables.Common, "hurry_up"), endTime);
        FillAdHurryUpButton(endTime!.Value, duration);
    }

    void FillAdHurryUpButton(DateTime endTime, TimeSpan duration)
    {
        // an ad saves a certain fraction of the whole duration
        var (savedFraction, adControlId) = ExchangeSettings.GetTradeAdInfo(GivenItemRarity);
        var savedMinutes = savedFraction * (float)duration.TotalMinutes;
        adHurryUpButton.FillAdButton(HurryUpAfterAd, adControlId);
        adHurryUpButton.SetHurryTextFromMinutes(savedMinutes, endTime);
    }

    void HurryUpForGems() => HurryUp(CurrencyType.HC, "_hurry_hc").Forget();

    void HurryUpAfterAd(OnShowAdEnd ad)
    {
        if (ad.isWatchedUntilEnd)
            HurryUp(CurrencyType.AD_WATCH, "_hurry_ad").Forget();
    }

    /// <summary>Shows the parts of the card that belong to a state of the exchange, and hides all others.</summary>
    void ConfigureTradeState(ScoutTradeState state)
    {
        State = state;
        var isIdle = state == ScoutTradeState.IDLE;
        var isTrading = state == ScoutTradeState.TRADING;
        var isFinished = state == ScoutTradeState.FINISHED;

        if (!isTrading)
            tradingTimer.StopTimer();
        tradingPanel.SetActive(isTrading);
        collectPanel.SetActive(isFinished);

        // the player can only choose an item while there is no exchange
        slotDropItem.Object.SetActive(isIdle);
        ShowModel(state);
        UpdateStartPanel(isItemInSuitcase: isIdle && slotDropItem.IsOccupied());
        if (!isIdle)
            inventory.Close();
        inventory.Object.SetActive(isIdle);

        if (isFinished)
            AnnounceNewItem();
    }

    void AnnounceNewItem()
    {
        ShowScoutText("scout_trade_back");

        // shows a badge on the scout's button in the city
        Send(new OnTradeStateChange(rewardAvailable: true));
    }

    /// <summary>Shows the open suitcase, a clock for the running exchange, or the parcel with the new item.</summary>
    void ShowModel(ScoutTradeState state)
    {
        // the porter may still be carrying the suitcase away
        ResetStage();
        stageModel.ModelName = state switch
        {
            ScoutTradeState.TRADING => ClockModelName,
            ScoutTradeState.FINISHED => "scout_parcel",
            _ => "scout_suitcase",
        };

        // an opened parcel stays open until the player takes the item, but the next one is closed
        if (state != ScoutTradeState.FINISHED)
            stageModel.ModelView.ModelStateName = "";

        lidAngle = 0;
        if (state == ScoutTradeState.IDLE)
            LetLidAppearOpen();
        else if (state == ScoutTradeState.TRADING)
            PlaceModel(stageModel, clockPlace);
        else if (IsParcelOpen)
        {
            LetLidAppearOpen();
            movingItem.Object.SetActive(true);
            PlaceModel(movingItem, itemAboveParcel);
        }
    }

    /// <summary>Lets the lid appear open at once. The last degree is left to MoveLid, which otherwise wouldn't turn the model's lid.</summary>
    void LetLidAppearOpen() => lidAngle = OpenLidAngle + 1;

    // --- choice of the item

    /// <summary>
    /// Called when the player has dropped an item into the suitcase. Returns whether the item stays there. If a collection needs it, asks the player first.
    /// </summary>
    async Task<bool> ValidateSlotCondition(SlotDropItem slot, ItemCell itemCell)
    {
        if (itemCell.runtimeItemData is not { state: ItemState.NORMAL } item)
        {
            slot.ShowMessage(new(TextTables.Common, "wrong_state"));
            return false;
        }

        var isNeeded = GameData.Collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId);
        var isAccepted = !isNeeded || await AskAboutNeededItem();
        if (!isAccepted)
        {
            React(ExpressionType.SAD);
            return false;
        }

        React(ExpressionType.HAPPY);
        chosenItemPosition = itemCell.Object.Position;
        ShowExchangeTerms(item);
        return true;
    }

    /// <summary>
    /// Called when an item has been put into the suitcase or back into the inventory. If the player has just chosen it, lets it fly into the suitcase.
    /// </summary>
    void OnItemMoved()
    {
        // there is no position for an item that returns to the inventory
        if (chosenItemPosition is not { } start)
            return;

        chosenItemPosition = null;
        var card = slotDropItem.GetItemCell().NullIfDestroyed();
        if (card?.runtimeItemData is not { } item)
            return;

        StartRoutine(StageRoutine, MoveChosenItemToSuitcase(start, card.Object, item.itemConfigId));

        // the slot says that the item was added when it has arrived
        slotDropItem.TaskBeforeAddedMessage = Wait.Seconds(ItemFlightSeconds);
    }

    /// <summary>Lets the chosen item fly from the inventory to the suitcase. Its card appears there when it arrives.</summary>
    IEnumerator MoveChosenItemToSuitcase(Vector3 start, SceneObject card, string itemConfigId)
    {
        SetMovingItem(itemConfigId);
        movingItem.Object.SetActive(true);

        // hides the card
        card.LocalScale = default;
        try
        {
            yield return FlyInFrontOfInventory(start, slotDropItem.Object.Position, isFlyingDown: false);
        }
        finally
        {
            // also if the player takes the item out again during the flight
            card.LocalScale = Vector3.One;
            movingItem.Object.SetActive(false);
        }
    }

    /// <summary>
    /// Moves the item's model between the suitcase and the inventory below it. The item moves sideways near the inventory, so that it doesn't cross the scout.
    /// </summary>
    IEnumerator FlyInFrontOfInventory(Vector3 from, Vector3 to, bool isFlyingDown)
    {
        const float scaleInInventory = 0.6f;
        movingItem.Object.SetParent(inventory.draggingParent);
        for (var elapsedSeconds = 0f; elapsedSeconds < ItemFlightSeconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            // on the way down, the item first sinks and then moves sideways. On the way up, it first moves sideways and then rises
            var progress = elapsedSeconds / ItemFlightSeconds;
            var earlyProgress = Ease.QuadOut.GetProgress(progress);
            var lateProgress = Ease.QuadIn.GetProgress(progress);
            var x = Maths.Lerp(from.X, to.X, isFlyingDown ? lateProgress : earlyProgress);
            var y = Maths.Lerp(from.Y, to.Y, isFlyingDown ? earlyProgress : lateProgress);
            movingItem.Object.Position = new(x, y, to.Z);

            // the item is smaller near the inventory
            var progressToInventory = isFlyingDown ? progress : 1 - progress;
            movingItem.Object.LocalScale = new(Maths.Lerp(1, scaleInInventory, progressToInventory));
            yield return null;
        }
    }

    /// <summary>Asks whether the player wants to exchange an item although one of the player's collections needs it. Returns the answer.</summary>
    async Task<bool> AskAboutNeededItem()
    {
        var answer = WaitForAnswer();
        scoutDialog.continueButton.FillButton(ProceedTrade, StringTables.Get(TextTables.Collection, CONTINUE_BUTTON_KEY));
        scoutDialog.redirectButton.FillButton(GoToCollection, StringTables.Get(TextTables.College, GO_TO_COLLECTIONS_KEY));
        scoutDialog.cancelButton.FillButton(CancelItemDrop, StringTables.Get(TextTables.Collection, "scout_keep_it"));
        scoutDialog.FillDialog(CONFIRM_TRADE_KEY, showArrow: false, showButtons: true);

        dialogCharacter.FillCharacter(CharacterType.DOZAVEVI, ExpressionType.NONE).Forget();
        dialogTransition.Show();
        return await answer;
    }

    /// <summary>Returns a task that ends when AnswerQuestion passes on the player's answer.</summary>
    Task<bool> WaitForAnswer()
    {
        var answerSource = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        scoutDialog.answer = answerSource.SetResult;
        return answerSource.Task;
    }

    public void ProceedTrade() => AnswerQuestion(isAccepted: true);

    public void CancelItemDrop() => AnswerQuestion(isAccepted: false);

    /// <summary>Closes the question and passes on the player's answer.</summary>
    void AnswerQuestion(bool isAccepted)
    {
        dialogTransition.Hide();
        var onAnswer = scoutDialog.answer;
        scoutDialog.answer = null;
        onAnswer?.Invoke(isAccepted);
    }

    public void GoToCollection()
    {
        CancelItemDrop();
        Scout.DeselectSearch();
        Scout.repeatedItem = null;
        Send(new TriggerClosePopup());
        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, moveCamera: true, enterBuildingDirectly: true);
    }

    void OnAddItemToTrade(RuntimeItemData item) => ShowExchangeTerms(item);

    /// <summary>Called when an item was put into the suitcase. Shows how long its exchange takes, and how much the new item can be worth.</summary>
    void ShowExchangeTerms(RuntimeItemData item)
    {
        var duration = ExchangeSettings.GetTradeDuration(item.Definition.rarity);
        startTimer.Content = HelperConvertAndFormat.TimeSpanToTimeText(duration) ?? UnknownText;
        var highestPrice = ItemExchangeSelector.GetHighestReceivableItemPrice(GameData.Items, item.itemConfigId, item.price);
        possibleValueText.Localize(new(TextTables.Collection, "scout_trade_brings"), HelperConvertAndFormat.FormatNumber(highestPrice));

        // replaces the text about the last exchange
        ShowScoutText("scout_trade_invitation");
        UpdateStartPanel(isItemInSuitcase: true);
        inventory.Close();
    }

    /// <summary>Called when the player takes the item out of the suitcase.</summary>
    void TakeItemBack()
    {
        RemoveItem();
        React(ExpressionType.SAD);
    }

    /// <summary>Lets the scout show for a moment how she feels about the player's decision.</summary>
    void React(ExpressionType expression)
    {
        if (Object.IsActiveInHierarchy)
            StartRoutine(ReactionRoutine, ShowExpressionForMoment(expression));
    }

    IEnumerator ShowExpressionForMoment(ExpressionType expression)
    {
        const float seconds = 2;
        scout.FillCharacter(CharacterType.DOZAVEVI, expression).Forget();
        yield return new WaitSeconds(seconds);
        scout.FillCharacter(CharacterType.DOZAVEVI, ExpressionType.NONE).Forget();
    }

    /// <summary>Returns the item in the suitcase to the inventory.</summary>
    public void RemoveItem()
    {
        var isItemInSuitcase = slotDropItem.GetItemCell().NullIfDestroyed() is not null;
        if (isItemInSuitcase)
        {
            slotDropItem.SetSlotEmpty(destroyItem: true);
            inventory.ResetItems();

            // replaces the text about an item that is already packed
            ShowScoutText("scout_trade_invitation");
        }

        startTimer.Content = UnknownText;
        UpdateStartPanel(isItemInSuitcase: false);
    }

    /// <summary>Shows the panel with which the player starts the exchange if an item is in the suitcase, otherwise hides it.</summary>
    void UpdateStartPanel(bool isItemInSuitcase)
    {
        startPanel.SetActive(isItemInSuitcase);

        // the same area contains the panels for a running and a finished exchange
        panelArea.SetActive(isItemInSuitcase || State != ScoutTradeState.IDLE);
    }

    // --- requests, only one at a time

    /// <summary>Sends a request unless another one is running. Calls <paramref name="onSuccess"/> if it has succeeded and the popup still exists.</summary>
    Task SendOnce(Func<Task<bool>> request, Action onSuccess) => requests.RunUnlessBusy(async () =>
    {
        var isSuccess = await request();
        if (isSuccess && !IsDestroyed)
            onSuccess();
    });

    public async Task StartTrade()
    {
        var item = slotDropItem.GetItemCell()?.runtimeItemData;
        if (item is not null)
            await SendOnce(() => Scout.StartExchange(item.playerItemId), ShowStartedExchange);
    }

    void ShowStartedExchange()
    {
        slotDropItem.SetSlotEmpty(destroyItem: true);
        ShowRunningExchange();
        React(ExpressionType.HAPPY);
        StartRoutine(StageRoutine, PlayPorterAnimation(Scout.Data.playerExchangeRequest!.itemConfigId));
    }

    /// <summary>Ends the animations in the picture, and returns its models to their places.</summary>
    void ResetStage()
    {
        StopRoutine(StageRoutine);
        World.Tweens.Kill(stageModel.Object);
        isPacking = false;
        isOpeningParcel = false;
        porter.Object.SetActive(false);

        // during a flight to or from the inventory, the item is in front of the inventory
        movingItem.Object.SetActive(false);
        movingItem.Object.SetParent(slotDropItem.Object.Parent);

        stageModel.Object.SetActive(true);
        stageModel.Object.LocalEulerAngles = default;
        SetSuitcaseAngle(0);
        PlaceModel(stageModel, suitcasePlace);
    }

    /// <param name="place">X and Y are the distance from the middle of the picture, and Z is the size of the model.</param>
    static void PlaceModel(Ui3DModelView model, Vector3 place)
    {
        model.Object.Rect!.AnchoredPosition = new(place.X, place.Y);
        model.Object.LocalScale = new(place.Z);
    }

    /// <summary>Shows a model of the picture, and moves it from one place to another.</summary>
    IEnumerator MoveModel(Ui3DModelView model, Vector3 from, Vector3 to, float seconds, Ease ease)
    {
        model.Object.SetActive(true);
        for (var elapsedSeconds = 0f; elapsedSeconds < seconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            PlaceModel(model, Vector3.Lerp(from, to, ease.GetProgress(elapsedSeconds / seconds)));
            yield return null;
        }

        PlaceModel(model, to);
    }

    /// <summary>Chooses the item whose model moves through the picture. Items without a model of their own are shown as a box.</summary>
    void SetMovingItem(string itemConfigId)
    {
        var modelName = ModelLibrary.Shared.ContainsModel(itemConfigId) ? itemConfigId : "box_collection";
        if (movingItem.ModelName != modelName)
            movingItem.ModelName = modelName;
    }

    /// <summary>Plays the animation in which the item falls into the suitcase, and a porter carries it away. A clock stays behind.</summary>
    IEnumerator PlayPorterAnimation(string itemConfigId)
    {
        yield return PackSuitcase(itemConfigId);
        yield return CarrySuitcaseAway();
    }

    /// <summary>Lets the item fall into the open suitcase, and then closes the suitcase.</summary>
    IEnumerator PackSuitcase(string itemConfigId)
    {
        // the card already shows the clock, so the suitcase must come back for the animation
        stageModel.ModelName = "scout_suitcase";
        PlaceModel(stageModel, suitcasePlace);

        // the lid of a new model is closed. MoveLid opens it before the model is drawn
        isPacking = true;
        LetLidAppearOpen();
        MoveLid();

        // the item leaves its card and falls into the suitcase
        const float fallSeconds = 0.45f;
        SetMovingItem(itemConfigId);
        yield return MoveModel(movingItem, itemOnCard, itemInSuitcase, fallSeconds, Ease.QuadIn);

        // OnStep closes the lid from now on. The item disappears when the lid covers it
        const float coveringSeconds = 0.3f;
        isPacking = false;
        yield return new WaitSeconds(coveringSeconds);
        movingItem.Object.SetActive(false);
        yield return new WaitSeconds(LidSeconds - coveringSeconds);
        HelperCore.TriggerAudio("scout_suitcase_shut");
    }

    /// <summary>Lets the porter come for the suitcase and leave with it. Then a clock appears, which stays until the new item arrives.</summary>
    IEnumerator CarrySuitcaseAway()
    {
        HelperCore.TriggerAudio("flea_steps");
        PlaceModel(porter, porterLeftOfPicture);

        // the porter's model only exists from now on, so his posture can't be set earlier
        porter.Object.SetActive(true);
        porter.ModelView.ModelStateName = "";
        porter.TurnDegrees = PorterAngle;
        yield return MovePorter(porterLeftOfPicture, porterAtSuitcase);

        yield return PickUpSuitcase();
        yield return MovePorter(porterAtSuitcase, porterRightOfPicture, carriesSuitcase: true);
        porter.Object.SetActive(false);

        // the clock falls from above the picture to the place of the suitcase
        SetSuitcaseAngle(0);
        stageModel.ModelName = ClockModelName;
        yield return MoveModel(stageModel, clockAbovePicture, clockPlace, seconds: 0.4f, Ease.QuadIn);
    }

    /// <summary>Lets the porter bend down, take the suitcase, and rise with it.</summary>
    IEnumerator PickUpSuitcase()
    {
        // stands still, and bends down with empty hands
        porter.ModelView.MoveLegs(0);
        foreach (var posture in (string[])["act_hands_raised", "act_hands_front"])
        {
            porter.ModelView.ModelStateName = posture;
            yield return new WaitSeconds(PostureSeconds);
        }

        yield return StandSuitcaseUpright();
        yield return LiftSuitcase();
    }

    /// <summary>Moves the upright suitcase to the place where the porter carries it, while he rises.</summary>
    IEnumerator LiftSuitcase()
    {
        string[] postures = ["act_hands_front", "act_hands_raised", ""];
        var seconds = PostureSeconds * postures.Length;
        for (var elapsedSeconds = 0f; elapsedSeconds < seconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            var progress = elapsedSeconds / seconds;
            var postureIndex = Math.Min(postures.Length - 1, (int)(progress * postures.Length));
            porter.ModelView.ModelStateName = postures[postureIndex];
            PlaceModel(stageModel, Vector3.Lerp(suitcasePlace, GetCarriedSuitcasePlace(porterAtSuitcase), Ease.QuadInOut.GetProgress(progress)));
            yield return null;
        }

        porter.ModelView.ModelStateName = postures[^1];
    }

    static Vector3 GetCarriedSuitcasePlace(Vector3 porterPlace) => carriedSuitcasePlace + new Vector3(porterPlace.X, 0, 0);

    /// <summary>Turns the suitcase over its rear edge, until its handle is at the top and it stands as the porter holds it.</summary>
    IEnumerator StandSuitcaseUpright()
    {
        // the suitcase also turns until its long side points in the direction in which the porter walks
        const float seconds = 0.3f, uprightTurnDegrees = PorterAngle + 90;
        var lyingTurnDegrees = stageModel.TurnDegrees;
        for (var elapsedSeconds = 0f; elapsedSeconds < seconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            var progress = Ease.QuadInOut.GetProgress(elapsedSeconds / seconds);
            stageModel.TurnDegrees = Maths.Lerp(lyingTurnDegrees, uprightTurnDegrees, progress);
            SetSuitcaseAngle(90 * progress);
            yield return null;
        }
    }

    /// <param name="degrees">0 if the suitcase lies on the ground, 90 if it stands on its rear side.</param>
    void SetSuitcaseAngle(float degrees)
    {
        // the model turns around its middle, so it must rise for its rear edge to stay on the ground
        const float halfDepth = 0.43f;
        var model = stageModel.ModelView.Object;
        model.LocalEulerAngles = new(-degrees, 0, 0);
        model.LocalPosition = new(0, halfDepth * MathF.Sin(float.DegreesToRadians(degrees)), 0);
    }

    /// <summary>Lets the porter walk from one place in the picture to another.</summary>
    IEnumerator MovePorter(Vector3 from, Vector3 to, bool carriesSuitcase = false)
    {
        var seconds = Vector3.Distance(from, to) / PorterUnitsPerSecond;
        for (var elapsedSeconds = 0f; elapsedSeconds < seconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            var place = Vector3.Lerp(from, to, elapsedSeconds / seconds);
            PlaceModel(porter, place);
            var walkedMetres = elapsedSeconds * PorterMetresPerSecond;
            porter.ModelView.MoveLegs(walkedMetres);
            if (carriesSuitcase)
                PlaceModel(stageModel, GetCarriedSuitcasePlace(place));
            yield return null;
        }
    }

    /// <summary>Shortens the exchange.</summary>
    /// <param name="purchaseNameSuffix">The end of the name under which analytics records this purchase.</param>
    Task HurryUp(CurrencyType currency, string purchaseNameSuffix)
    {
        Send(new TriggerVirtualTransactionExtraInfo(purchaseNameSuffix));
        return SendOnce(() => Scout.HurryUp(currency), UpdateState);
    }

    /// <summary>Opens the parcel with the new item, if the inventory has space for this item.</summary>
    public void OpenRewardScreen()
    {
        if (!GameData.Inventory.HasSpace())
        {
            InventoryFullPopup.Open();
            return;
        }

        // the animation opens the popup at its end
        if (isOpeningParcel)
            return;

        // the parcel is already open if the player has closed the popup with the new item before
        if (IsParcelOpen)
        {
            OpenRewardPopup();
            return;
        }

        isOpeningParcel = true;
        StartRoutine(StageRoutine, PlayParcelAnimation());
    }

    /// <summary>Plays the animation in which the parcel shakes and opens, and the new item comes out of it. Then opens the popup with this item.</summary>
    IEnumerator PlayParcelAnimation()
    {
        const float shakeSeconds = 0.4f, maxShakeAngle = 9, shakeSpeed = 38;
        for (var elapsedSeconds = 0f; elapsedSeconds < shakeSeconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            // shakes more and more
            var strength = 0.4f + 0.6f * elapsedSeconds / shakeSeconds;
            var shakeAngle = maxShakeAngle * strength * MathF.Sin(elapsedSeconds * shakeSpeed);
            stageModel.Object.LocalEulerAngles = new(0, 0, shakeAngle);
            yield return null;
        }

        // the string is untied, and OnStep opens the lid from now on
        const float openingSeconds = 0.45f;
        stageModel.Object.LocalEulerAngles = default;
        HelperCore.TriggerAudio("scout_parcel_torn");
        stageModel.ModelView.ModelStateName = TornState;
        yield return new WaitSeconds(openingSeconds);

        // the player can look at the item for a moment before the popup covers it
        const float riseSeconds = 0.45f, viewSeconds = 0.35f;
        yield return MoveModel(movingItem, itemInParcel, itemAboveParcel, riseSeconds, Ease.BackOut);
        yield return new WaitSeconds(viewSeconds);

        isOpeningParcel = false;
        OpenRewardPopup();
    }

    /// <summary>Shows the new item, unless the player has closed the scout's popup in the meantime.</summary>
    void OpenRewardPopup()
    {
        var isStillWaiting = Object.IsActiveInHierarchy && State == ScoutTradeState.FINISHED && !rewardPopup.IsOpen;
        if (isStillWaiting && Scout.Data.playerExchangeRequest is { } exchange)
            rewardPopup.Open(exchange.newItemConfigId);
    }

    /// <summary>Adds the new item to the inventory. Afterwards, the player can exchange another item.</summary>
    public async Task CollectReward()
    {
        var exchange = Scout.Data.playerExchangeRequest;
        if (exchange is not null)
            await SendOnce(Scout.FinishExchange, () => ShowCollectedItem(exchange));
    }

    void ShowCollectedItem(RuntimeData.TradeItemData exchange)
    {
        // hides the badge on the scout's button in the city
        Send(new OnTradeStateChange(rewardAvailable: false));
        ReportFinishedExchange(exchange);
        rewardPopup.Close();

        // lets the player choose an item for the next exchange
        inventory.ResetItems();
        ShowExchangeState();
        ShowScoutText(COLLECTED_KEY);
        inventory.Open();
        StartRoutine(StageRoutine, MoveNewItemToInventory(exchange.newItemConfigId));
    }

    /// <summary>Lets the new item wait until the inventory is open, and then fly to its place there. Its card appears when it arrives.</summary>
    IEnumerator MoveNewItemToInventory(string itemConfigId)
    {
        SetMovingItem(itemConfigId);
        movingItem.Object.SetActive(true);
        PlaceModel(movingItem, itemAboveParcel);

        // hides the item's card. There is none if its place is outside the visible part of the list
        var card = inventory.uiItemList.GetItemCells().FirstOrDefault(cell => cell.runtimeItemData?.itemConfigId == itemConfigId)?.Object;
        card?.LocalScale = default;
        try
        {
            const float inventoryOpeningSeconds = 0.35f;
            yield return new WaitSeconds(inventoryOpeningSeconds);
            if (card is { IsDestroyed: false })
                yield return FlyInFrontOfInventory(movingItem.Object.Position, card.Position, isFlyingDown: true);
        }
        finally
        {
            // also if the player closes the popup during the flight
            card?.LocalScale = Vector3.One;
            movingItem.Object.SetActive(false);
        }
    }

    /// <summary>Reports a finished exchange to the analytics. Despite its name, the event OnTradeStarted belongs to the end of an exchange.</summary>
    static void ReportFinishedExchange(RuntimeData.TradeItemData exchange)
    {
        var newItemId = exchange.newItemConfigId;
        var givenItemId = exchange.itemConfigId;
        Send(new OnTradeStarted(newItemId, GetCollectionName(newItemId), givenItemId, GetCollectionName(givenItemId)));
    }

    /// <summary>Returns the name of the collection to which a kind of item belongs; empty if it belongs to none.</summary>
    static string GetCollectionName(string itemConfigId)
    {
        var collection = GameData.Items.GetItemById(itemConfigId)?.Data.GetCollection();
        return collection is null ? "" : HelperCore.GetLocalizedCollection(collection.collectionId);
    }
}
