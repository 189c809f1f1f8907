using System.Diagnostics.CodeAnalysis;

namespace Vantor;

/// <summary>The user interface for one machine of a workshop: the slot for an item, the remaining time and the buttons.</summary>
public abstract partial class WorkshopSlotController : Component
{
    public SlotDropItem slotDropItem = null!;

    /// <summary>The panel with the item's name and the remaining time.</summary>
    public SceneObject clockTimerPainel = null!;
    public Text itemName = null!, extraInfoText = null!;
    public TimerUI timerUI = null!;
    public AdButton adWatchButton = null!;
    public CostButtonUI hcCostButton = null!;

    /// <summary>The button that the player presses to see the finished item.</summary>
    public ButtonUI readyButton = null!;
    public Text rentedSlotText = null!;
    public SceneObject rentedSlotPanel = null!;
    public SceneObject readyTapArea = null!;
    public WorkshopMachine machine = null!;

    /// <summary>These fade in when the work begins: the panel with the remaining time, and the buttons that shorten it.</summary>
    public CanvasGroup clockGroup = null!, hurryUpGroup = null!;

    /// <summary>The parent of item cards that move. It is in front of the storage list.</summary>
    SceneObject draggingLayer = null!;

    /// <summary>The time before the panel appears. Meanwhile, a text in its place says that the item is in the machine.</summary>
    const float SecondsBeforePanel = 1.1f, FadeSeconds = 0.3f;

    /// <summary>True while the player sees how the work ends: the hood comes down, or the pressed item falls into its crate.</summary>
    bool isWorkEnding;

    /// <summary>True after the machine's state has been shown for the first time.</summary>
    bool isFilled;

    /// <summary>The position on the screen from which the item comes that the player has put into the machine; null if it is already there.</summary>
    Vector2? droppedItemPosition;

    public int slotNumber { get; private set; }

    protected abstract WorkshopSlotData? SlotData { get; }

    protected abstract GameFeature Feature { get; }

    /// <summary>The free operation that immediately finishes the work on an item, once during the tutorial; null if this workshop has none.</summary>
    protected virtual OneTimeFreeOperation? FreeHurryUp => null;

    protected virtual string HurryUpText => StringTables.Get(TextTables.Common, "hurry_up");

    /// <summary>A text about the work in progress, such as the chance of success of a repair; empty for none.</summary>
    protected virtual string ExtraInfo => "";

    /// <summary>The time in which a popup closes before the new item flies into the machine, in seconds.</summary>
    protected virtual float SecondsBeforeItemFlight => 0;

    /// <summary>Returns the time from the beginning to the end of the current work.</summary>
    protected abstract TimeSpan GetTotalWorkTime(WorkshopSlotData slot);

    /// <summary>Returns whether the machine accepts a dropped item. If so, starts the work; in the repair shop, the player first chooses a repair.</summary>
    protected abstract Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem);

    protected abstract Task<bool> RequestHurryUp(bool paysWithGems, bool paysWithAd);

    protected abstract void OpenResult();

    /// <summary>Connects the controls with the workshop's slot of this number, and shows its state.</summary>
    public void Fill(int slotNumber)
    {
        this.slotNumber = slotNumber;
        slotDropItem.InitializeSlot(slotNumber, RememberPositionAndValidate, canDragBack: false);
        slotDropItem.UpdateItemCell(SlotData?.item);
        UpdateSlotState();
    }

    /// <summary>Called when the player has dropped an item on the slot, or tapped one in the storage list. Returns whether the machine accepts it.</summary>
    async Task<bool> RememberPositionAndValidate(SlotDropItem slot, ItemCell droppedItem)
    {
        // if the machine accepts the item, UpdateSlotState lets it fly from there into the machine
        droppedItemPosition = droppedItem.Rect.WorldBounds.Centre;

        // in a narrow window, the machine for a tapped item may be outside the picture
        const float scrollSeconds = 0.3f;
        var wasDraggedHere = slotDropItem.Rect.Contains(droppedItemPosition.Value);
        if (!wasDraggedHere)
            await Object.GetInParents<RoomSlotRow>()!.ScrollToSlotIfHidden(Object, Object.SiblingIndex, scrollSeconds);
        return !IsDestroyed && await ValidateSlot(slot, droppedItem);
    }

    /// <summary>Updates the controls when the page is shown again, because the timer stops while the page is hidden.</summary>
    protected override void OnEnabled()
    {
        isWorkEnding = false;
        if (slotNumber > 0)
            UpdateSlotState();
    }

    /// <summary>Updates the machine and its controls to the current state of the slot.</summary>
    public void UpdateSlotState()
    {
        // does nothing if the page has closed before the server's response has arrived
        if (IsDestroyed)
            return;

        var slot = SlotData;
        var totalWorkTime = IsWorkInProgress(slot) ? GetTotalWorkTime(slot) : TimeSpan.Zero;
        var wasWorking = machine.State == WorkshopMachineState.Working;
        var wasFree = isFilled && machine.State == WorkshopMachineState.Free;
        if (droppedItemPosition is { } startPosition && slot?.HasItem() == true)
        {
            droppedItemPosition = null;
            StartItemFlight(startPosition, slot.item!);
        }

        machine.ShowSlot(slot, totalWorkTime);
        isFilled = true;

        var isWorking = machine.State == WorkshopMachineState.Working;
        clockTimerPainel.SetActive(isWorking);
        if (isWorking && wasFree)
            FadeWorkControlsIn();
        hcCostButton.Object.SetActive(isWorking);

        // ShowWork shows this button if an ad is available
        adWatchButton.Object.SetActive(false);

        // the player opens a finished machine with a tap on the machine itself, or with the button
        var isFinished = machine.State == WorkshopMachineState.Finished;
        readyTapArea.SetActive(isFinished);
        if (isFinished && wasWorking)
            ShowReadyButtonLater();
        ShowReadyButton(IsResultReady);
        ShowRemainingRent(slot);

        if (isWorking)
            ShowWork(slot!, totalWorkTime);
        else
        {
            timerUI.StopTimer();
            OnMachineNotWorking();
        }
    }

    /// <summary>Lets a new item fly into the machine. If it comes from the storage list, a picture of it first flies over the list.</summary>
    void StartItemFlight(Vector2 startPosition, RuntimeItemData item)
    {
        var wasDraggedHere = slotDropItem.Rect.Contains(startPosition);
        if (wasDraggedHere)
        {
            machine.LetNextItemFlyFrom(startPosition, SecondsBeforeItemFlight);
            return;
        }

        // the picture flies to the lower edge of the controls over the machine
        var controlsBounds = Rect.WorldBounds;
        var pictureHeight = ItemCardFlight.PictureSize * Object.WorldScale.Y;
        var placeBelowMachine = new Vector2(controlsBounds.Centre.X, controlsBounds.Min.Y + pictureHeight / 2);
        ItemCardFlight.Start(draggingLayer, item.itemConfigId, startPosition, placeBelowMachine, SecondsBeforeItemFlight);

        // the item itself then flies on into the machine. It starts a little earlier, so that it is visible as soon as its picture has gone
        const float overlapSeconds = 0.03f;
        machine.LetNextItemFlyFrom(placeBelowMachine, SecondsBeforeItemFlight + ItemCardFlight.Seconds - overlapSeconds);
    }

    /// <summary>Moves the remaining time and the buttons that shorten it up, in units of the layout.</summary>
    public void RaiseWorkControls(float height)
    {
        clockGroup.Object.Rect!.AnchoredPosition += new Vector2(0, height);
        hurryUpGroup.Object.Rect!.AnchoredPosition += new Vector2(0, height);
    }

    void FadeWorkControlsIn()
    {
        FadeIn(clockGroup, SecondsBeforeItemFlight + SecondsBeforePanel);
        FadeIn(hurryUpGroup, SecondsBeforeItemFlight + ItemCardFlight.Seconds + WorkshopMachine.ItemFlySeconds);
    }

    /// <summary>Hides the remaining time and the buttons that shorten it for some seconds.</summary>
    protected void HideWorkControls(float seconds)
    {
        FadeIn(clockGroup, seconds);
        FadeIn(hurryUpGroup, seconds);
    }

    static void FadeIn(CanvasGroup group, float delaySeconds)
    {
        group.World.Tweens.Kill(group);
        group.Alpha = 0;
        group.TweenAlpha(1, FadeSeconds, delay: delaySeconds);
    }

    /// <summary>Hides the button for the finished item until the player has seen how the work ends.</summary>
    void ShowReadyButtonLater()
    {
        isWorkEnding = true;
        CallLater(machine.SecondsUntilResult, () =>
        {
            isWorkEnding = false;
            UpdateSlotState();
        });
    }

    static bool IsWorkInProgress([NotNullWhen(true)] WorkshopSlotData? slot)
    {
        if (slot?.endTime is null || !slot.HasItem())
            return false;

        return !slot.TimeIsUp(GameTimeController.GetServerCurrentTime());
    }

    /// <summary>Shows for how many hours the player can still use a rented machine, while the machine is empty.</summary>
    void ShowRemainingRent(WorkshopSlotData? slot)
    {
        var remainingHours = slot?.GetRemainingRentHours(GameTimeController.GetServerCurrentTime());
        rentedSlotText.Localize(new(TextTables.WorkshopsTableName, "rented"), remainingHours);
        rentedSlotPanel.SetActive(machine.State == WorkshopMachineState.Free && remainingHours > 0);
    }

    /// <summary>Shows the item that the machine works on, the remaining time, and the buttons with which the player can shorten it.</summary>
    void ShowWork(WorkshopSlotData slot, TimeSpan totalWorkTime)
    {
        itemName.Content = slot.item!.GetItemName();
        extraInfoText.Content = ExtraInfo;
        var extraInfoPanel = extraInfoText.Object.Parent!;
        extraInfoPanel.SetActive(ExtraInfo.Length > 0);

        timerUI.SetTimer(slot.endTime, callback: TimeIsUp, totalWorkTime);
        ShowHurryUpButtons(slot);
    }

    /// <summary>Fills the buttons that shorten the work, for gems or for a watched ad. The second one stays hidden if no ad is available.</summary>
    void ShowHurryUpButtons(WorkshopSlotData slot)
    {
        var isFree = FreeHurryUp is { IsAvailable: true };
        hcCostButton.SetIsFreeButton(isFree);
        hcCostButton.OfferToFinishForGems(() => HurryUp(paysWithGems: true, paysWithAd: false).Forget(), HurryUpText, slot.endTime);

        adWatchButton.FillAdButton(_ => HurryUp(paysWithGems: false, paysWithAd: true).Forget());
        adWatchButton.SetHurryTextFromMinutes(slot.adHurryReductionTime, slot.endTime!.Value);
    }

    /// <summary>Returns whether the player can pay this price. If not, the store opens and offers what is missing.</summary>
    protected static bool CanPayOrOpenStore(CurrencyType currency, int price)
    {
        var cost = Currencies.CreateCost(currency, price);
        if (GameData.Wallet.CheckCost(cost))
            return true;

        // the store opens over this page, so no page must be opened again afterwards
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", costData: cost));
        return false;
    }

    /// <summary>True if the work is finished, and the player has seen how it ended.</summary>
    public bool IsResultReady => machine.State == WorkshopMachineState.Finished && !isWorkEnding;

    /// <summary>The object that the player taps to see or collect the result.</summary>
    public virtual SceneObject ResultTapTarget => readyButton.Object.IsActiveSelf ? readyButton.Object : readyTapArea;

    /// <summary>Shows or hides the button that shows the finished item.</summary>
    protected virtual void ShowReadyButton(bool isReady) => readyButton.Object.SetActive(isReady);

    /// <summary>Called when the work is finished.</summary>
    protected virtual void TimeIsUp() => UpdateSlotState();

    /// <summary>Finishes the work on time while another tab hides these controls, because their timer doesn't run then.</summary>
    public void CheckTimeWhileHidden()
    {
        if (!Object.IsActiveInHierarchy && machine.IsTimeUp)
            TimeIsUp();
    }

    /// <summary>Called each time the controls are updated while the machine isn't working.</summary>
    protected virtual void OnMachineNotWorking() { }

    /// <summary>Immediately finishes the first item of the tutorial for free, if this wasn't done before.</summary>
    protected void FinishTutorialItem()
    {
        if (FreeHurryUp is { IsAvailable: true })
            HurryUp(paysWithGems: true, paysWithAd: false).Forget();
    }

    /// <summary>Shortens or finishes the work on the item, for gems or for a watched ad. Notes for analytics how the player has paid.</summary>
    async Task HurryUp(bool paysWithGems, bool paysWithAd)
    {
        var item = SlotData?.item;

        // once during the tutorial, the next request costs no gems
        if (paysWithGems && FreeHurryUp is { IsAvailable: true } freeOperation)
            freeOperation.MakeNextUseFree();

        var isHurriedUp = await RequestHurryUp(paysWithGems, paysWithAd);
        if (isHurriedUp && item is not null)
        {
            var payment = paysWithAd ? CurrencyType.AD_WATCH : CurrencyType.HC;
            GameData.SlotMetadata.SetMetadata(Feature, item.playerItemId, MetadataInfo.HURRY_UP, $"{payment}");
        }

        UpdateSlotState();
    }
}
