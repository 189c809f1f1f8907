using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.UI;

/// <summary>The list of the player's own deals. Each deal is shown as a crate on a rack.</summary>
public class GlobalMarketNegotiationMenu : DeactivateCanvasView
{
    /// <summary>How long the popup in which the player publishes a deal needs to disappear.</summary>
    const float PopupCloseSeconds = 0.25f;

    public GlobalMarketRoom room = null!;

    /// <summary>One cell for each slot: the newest deals first, then the empty slots.</summary>
    public GlobalMarketPlayerNegotiationCellView[] cells = [];
    public UIPage negotiationPage = null!;
    public GlobalMarketPopupNegotiationAlreadyBeenDone popupNegotiationAlreadyBeenDone = null!;

    /// <summary>Called to open another menu of the global market.</summary>
    public Action<MenuType> callbackChangeMenu = null!;

    readonly SingleTaskRunner requests = new();

    /// <summary>The deal that the player has just offered. A plane takes away its crate when the list shows the deal for the first time.</summary>
    string? newDealId;

    /// <summary>Where the new deal's item was on the screen when the player published the deal, in pixels. It flies from there into its crate.</summary>
    Vector2 newItemOnScreen;

    /// <summary>The deal whose crate a plane is taking to the globe, or null.</summary>
    string? flyingDealId;

    /// <summary>True if the deals were loaded together with the page, and the list hasn't been shown yet.</summary>
    bool hasJustLoaded;

    static RuntimeGlobalMarketScriptable MarketContainer => GameData.Get<RuntimeGlobalMarketScriptable>();

    static GlobalMarketData Market => MarketContainer.Data;

    /// <summary>Loads the player's deals before the page appears.</summary>
    public Task AsyncFillMenu()
    {
        hasJustLoaded = true;
        return LoadAndShowDeals();
    }

    /// <summary>Reloads the player's deals, unless they have just been loaded together with the page.</summary>
    public void FillMenu()
    {
        if (!hasJustLoaded)
            UpdateGlobalMarketNegotiations();
        hasJustLoaded = false;
    }

    void UpdateGlobalMarketNegotiations() => SetRequestGetGlobalMarketNegotiations().Forget();

    Task SetRequestGetGlobalMarketNegotiations() => LoadAndShowDeals();

    /// <summary>Loads the player's deals and shows them in the cells. The cells ignore taps until then.</summary>
    async Task LoadAndShowDeals()
    {
        SetInteractableCanvas(false);
        await MarketContainer.LoadBuilding(Market.playerBuildingId);

        // lets the player see how the other deals make room for a new one
        if (newDealId is not null)
            await Wait.Seconds(PopupCloseSeconds);
        if (IsDestroyed)
            return;

        GenerateNegotiationsCells();
        SetInteractableCanvas(true);
    }

    /// <summary>Shows the player's slots in the cells. The newest deals come first.</summary>
    public void GenerateNegotiationsCells()
    {
        var slots = GetSlotsNewestFirst();
        var previousSlotNumbers = Array.ConvertAll(cells, static cell => cell.SlotNumber);
        for (var index = 0; index < slots.Length && index < cells.Length; index++)
        {
            var slot = slots[index];
            FillCell(cells[index], slot);

            // the same slot may have been shown by another cell before
            var previousIndex = Array.IndexOf(previousSlotNumbers, slot.slotNumber);
            SlideToNewCell(index, previousIndex);
        }

        // the player hasn't unlocked the slots of the remaining cells
        for (var index = slots.Length; index < cells.Length; index++)
            ShowLockedSlot(index, isFirst: index == slots.Length);

        AnimateNewDeal().Forget();
        ShowLamps();
    }

    /// <summary>Shows a lamp on the globe for each active deal whose crate has arrived there.</summary>
    void ShowLamps()
    {
        room.ShowActiveDeals(cells.Count(HasLamp));

        bool HasLamp(GlobalMarketPlayerNegotiationCellView cell) =>
            cell.currentStatus == GlobalMarketPlayerNegotiationCellView.SlotStatus.ACTIVE && cell.Deal?.negotiationId != flyingDealId;
    }

    /// <summary>Returns the player's slots, sorted by the start of their deals. Empty slots come last.</summary>
    static GlobalMarketSlotSave[] GetSlotsNewestFirst() =>
        [.. (Market.globalMarketSlots ?? []).OrderByDescending(static slot => slot.negotiationSaveData?.startDateTime ?? DateTime.MinValue)];

    void FillCell(GlobalMarketPlayerNegotiationCellView cell, GlobalMarketSlotSave slot) => cell.UpdateContent(new(slot,
        callbackOpenNegotiationView: OnClickNegotiation,
        callbackCollectNegotiation: OnClickFinishedDeal,
        callbackUpdateNegotiation: ReloadWithoutLoadingScreen));

    void OnClickFinishedDeal(GlobalMarketSlotSave slot) => CollectNegotiation(slot).Forget();

    void ReloadWithoutLoadingScreen() => SilentRequestScope.Run(LoadAndShowDeals).Forget();

    /// <summary>Shows a slot that the player hasn't unlocked. Only the first of them shows the building level that unlocks it.</summary>
    void ShowLockedSlot(int index, bool isFirst) => cells[index].UpdateContent(null, requiredLevel: isFirst ? GetRequiredLevel(index + 1) : 0);

    /// <summary>Lets a deal slide to its new cell if another cell showed it before.</summary>
    /// <param name="previousIndex">The index of the cell that showed the deal before, or -1.</param>
    void SlideToNewCell(int index, int previousIndex)
    {
        var hasMoved = previousIndex >= 0 && previousIndex != index;
        if (!hasMoved)
            return;

        // on a longer way, the deal would cover other deals
        var isNeighbour = Math.Abs(previousIndex - index) == 1;
        if (isNeighbour)
            cells[index].SlideFrom(cells[previousIndex]);
        else
            cells[index].IgnoreTapsForMoment();

        var isNewDeal = newDealId is not null && cells[index].Deal?.negotiationId == newDealId;
        cells[index].crate.MoveFrom(cells[previousIndex].crate, isPackedNext: isNewDeal);
    }

    static int GetRequiredLevel(int slotCount)
    {
        var buildingPath = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.GLOBALMARKET)!.Data;
        return buildingPath.GetRequiredBuildingLevel(slotCount, BenefitType.SLOTS);
    }

    /// <summary>If the player has just offered a deal, lets a plane take away its crate. The deal's lamp lights up when the plane reaches the globe.</summary>
    async Task AnimateNewDeal()
    {
        if (newDealId is null)
            return;

        // as long as this id is set, ShowLamps shows no lamp for the deal
        flyingDealId = newDealId;
        newDealId = null;
        var newDealCell = Array.Find(cells, cell => cell.Deal?.negotiationId == flyingDealId);
        if (newDealCell is not null)
            await SendCrateAway(newDealCell);

        flyingDealId = null;
        if (!IsDestroyed)
            ShowLamps();
    }

    /// <summary>Lets the item fly into its crate, while the crate is still on the way to its place, and then lets a plane take the crate away.</summary>
    Task SendCrateAway(GlobalMarketPlayerNegotiationCellView newDealCell)
    {
        newDealCell.ShowDealAfterTakeoff();
        return newDealCell.PlaySendAnimation(newItemOnScreen);
    }

    /// <summary>Opens the page of a deal. For an empty slot, opens the page on which the player begins a new deal.</summary>
    void OnClickNegotiation(GlobalMarketSlotSave slot)
    {
        Market.selectedSlot = slot;
        var deal = slot.negotiationSaveData;
        var pageName = deal is null ? GlobalMarketPageNames.DealTypeChoice : GlobalMarketPageNames.GetOwnDealPageName(deal.negotiationType);
        Send(new TriggerChangeSubPage(pageName));
    }

    // --- requests

    /// <summary>Offers the player's new deal on the market.</summary>
    /// <param name="itemOnScreen">Where the player sees the deal's item, in pixels.</param>
    public Task AddNegotiation(Vector2 itemOnScreen) => requests.RunUnlessBusy(async () =>
    {
        newItemOnScreen = itemOnScreen;
        SetInteractableCanvas(false);
        var slotNumber = Market.selectedSlot!.slotNumber;
        var result = await GlobalMarketRequests.RequestPostAddMarketNegotiation(Market.playerBuildingId, slotNumber, Market.SelectedOwnDeal);
        if (result.TryGetResponse(out var response) && response.marketNegotiation is { } newDeal)
        {
            newDealId = newDeal.negotiationId;
            Send(new OnGMOfferCreated(newDeal));
        }

        Market.ResetCreatedNegotiationAndSlot();
        callbackChangeMenu(MenuType.NEGOTIATIONS);
    });

    /// <summary>Offers an expired deal again.</summary>
    public Task RenewNegotiation(GlobalMarketSlotSave slot) => requests.RunUnlessBusy(async () =>
    {
        var deal = slot.negotiationSaveData!;
        SetInteractableCanvas(false);
        var result = await GlobalMarketRequests.RequestPostRenewMarketNegotiation(Market.playerBuildingId, deal.negotiationId!);
        Market.selectedSlot = null;
        if (result.isSuccess)
            CheckReloadPage();
        else
            popupNegotiationAlreadyBeenDone.FillPopup(MenuType.NEGOTIATIONS, deal.negotiationType);
    });

    /// <summary>Takes the selected deal off the market. Fails if another player has accepted it in the meantime.</summary>
    public Task RemoveNegotiation() => requests.RunUnlessBusy(async () =>
    {
        var deal = Market.SelectedOwnDeal;
        SetInteractableCanvas(false);
        var result = await GlobalMarketRequests.RequestPostRemoveNegotiation(Market.playerBuildingId, deal.negotiationId!);
        Market.selectedSlot = null;
        if (!result.isSuccess)
        {
            popupNegotiationAlreadyBeenDone.FillPopup(MenuType.NEGOTIATIONS, deal.negotiationType);
            return;
        }

        Send(new OnGMNegotiationCompleted(deal, isMyNegotiation: null));
        CheckReloadPage();
    });

    /// <summary>Lets the coins fly from the point above the deal's crate to which they rise first.</summary>
    void SetRewardStartAboveCrate(GlobalMarketSlotSave slot)
    {
        var cell = Array.Find(cells, cell => cell.SlotNumber == slot.slotNumber);
        if (cell is not null)
            Send(new TriggerRewardStartPosition(cell.crate.ContentPosition, delaySeconds: GlobalMarketCrate.ContentRiseSeconds));
    }

    /// <summary>Collects a finished deal: the money for a sold item, or the requested item.</summary>
    Task CollectNegotiation(GlobalMarketSlotSave slot) => requests.RunUnlessBusy(async () =>
    {
        var deal = slot.negotiationSaveData!;
        if (deal.negotiationType == TypeNegotiation.REQUISITION && !GameData.Inventory.HasSpace())
        {
            InventoryFullPopup.Open();
            return;
        }

        SetInteractableCanvas(false);
        SetRewardStartAboveCrate(slot);
        var result = await GlobalMarketRequests.RequestPostCollectNegotiation(Market.playerBuildingId, deal.negotiationId!);
        if (IsDestroyed)
            return;

        if (result.isSuccess)
        {
            Send(new OnGMNegotiationCompleted(deal, isMyNegotiation: true));

            // searches the cell of this slot now, because the cells may have changed their order while the request was running
            var updatedCell = Array.Find(cells, cell => cell.SlotNumber == slot.slotNumber);
            if (updatedCell is not null)
                await updatedCell.PlayCollectAnimation(deal);
        }

        if (!IsDestroyed)
            await LoadAndShowDeals();
    });

    /// <summary>If the list of the player's deals is open, reloads it. Otherwise opens it.</summary>
    public void CheckReloadPage()
    {
        if (negotiationPage.isPageEnabled)
            UpdateGlobalMarketNegotiations();
        else
            callbackChangeMenu(MenuType.NEGOTIATIONS);
    }
}
