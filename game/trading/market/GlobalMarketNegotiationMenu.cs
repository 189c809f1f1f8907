using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.UI;

/// <summary>The list of the player's own deals. Each deal is shown as a crate on a rack.</summary>
public class GlobalMarketNegotiationMenu : DeactivateCanvasView
{
    public GlobalMarketRoom room = null!;

    /// <summary>One cell for each slot: the newest deals first, then the empty slots.</summary>
    public GlobalMarketPlayerNegotiationCellView[] cells = [];
    public UIPage negotiationPage = null!;
    public GlobalMarketPopupNegotiationAlreadyBeenDone popupNegotiationAlreadyBeenDone = null!;

    /// <summary>Called to open another menu of the global market.</summary>
    public Action<MenuType> callbackChangeMenu = null!;

    readonly SingleTaskRunner requests = new();
    string? newDealId;
    bool hasJustLoaded;

    static RuntimeGlobalMarketScriptable MarketContainer => GameData.Get<RuntimeGlobalMarketScriptable>();

    static GlobalMarketData Market => MarketContainer.Data;

    public Task AsyncFillMenu()
    {
        hasJustLoaded = true;
        return SetRequestGetGlobalMarketNegotiations();
    }

    /// <summary>Reloads the player's deals, unless they have just been loaded together with the page.</summary>
    public void FillMenu()
    {
        if (!hasJustLoaded)
            UpdateGlobalMarketNegotiations();
        hasJustLoaded = false;
    }

    void UpdateGlobalMarketNegotiations() => SetRequestGetGlobalMarketNegotiations().Forget();

    async Task SetRequestGetGlobalMarketNegotiations()
    {
        SetInteractableCanvas(false);
        await MarketContainer.LoadBuilding(Market.playerBuildingId);
        if (IsDestroyed)
            return;

        GenerateNegotiationsCells();
        SetInteractableCanvas(true);
    }

    public void GenerateNegotiationsCells()
    {
        var slots = (Market.globalMarketSlots ?? []).OrderByDescending(static slot => slot.negotiationSaveData?.startDateTime ?? DateTime.MinValue).ToArray();
        var path = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.GLOBALMARKET)!.Data;
        var previousSlotNumbers = Array.ConvertAll(cells, static cell => cell.playerNegotiationCellData?.globalMarketSlotSave.slotNumber);
        for (var index = 0; index < cells.Length; index++)
        {
            if (index < slots.Length)
                cells[index].UpdateContent(new(slots[index], OnClickNegotiation, slot => CollectNegotiation(slot).Forget(),
                    () => SilentRequestScope.Run(SetRequestGetGlobalMarketNegotiations).Forget()));
            else
                cells[index].UpdateContent(null, index == slots.Length ? path.GetRequiredBuildingLevel(index + 1, BenefitType.SLOTS) : 0);
            // lets a deal slide to its new cell, but only from a neighbouring cell, so that it doesn't slide over other deals
            if (index < slots.Length && Array.IndexOf(previousSlotNumbers, slots[index].slotNumber) is >= 0 and var previousIndex && previousIndex != index)
                cells[index].SlideFrom(cells[Math.Abs(previousIndex - index) == 1 ? previousIndex : index]);
        }

        if (newDealId is not null
            && Array.Find(cells, cell => cell.playerNegotiationCellData?.globalMarketSlotSave.negotiationSaveData?.negotiationId == newDealId) is { } sent)
            sent.crate.PlaySendAnimation().Forget();
        newDealId = null;
        room.ShowActiveDeals(cells.Count(static cell => cell.currentStatus == GlobalMarketPlayerNegotiationCellView.SlotStatus.ACTIVE));
    }

    void OnClickNegotiation(GlobalMarketSlotSave slot)
    {
        Market.selectedSlot = slot;
        Send(new TriggerChangeSubPage(slot.negotiationSaveData is { } deal
            ? GlobalMarketPageNames.GetOwnDealPageName(deal.negotiationType)
            : GlobalMarketPageNames.DealTypeChoice));
    }

    // --- requests

    /// <summary>Offers the player's new deal on the market.</summary>
    public Task AddNegotiation() => requests.RunUnlessBusy(async () =>
    {
        SetInteractableCanvas(false);
        if (await GlobalMarketRequests.RequestPostAddMarketNegotiation(Market.playerBuildingId, Market.selectedSlot!.slotNumber, Market.SelectedDeal)
            is { isSuccess: true, Result.marketNegotiation: { } added })
        {
            newDealId = added.negotiationId;
            Send(new OnGMOfferCreated(added));
        }

        Market.ResetCreatedNegotiationAndSlot();
        callbackChangeMenu(MenuType.NEGOTIATIONS);
    });

    public Task RenewNegotiation(GlobalMarketSlotSave slot) => requests.RunUnlessBusy(async () =>
    {
        var deal = slot.negotiationSaveData!;
        SetInteractableCanvas(false);
        var response = await GlobalMarketRequests.RequestPostRenewMarketNegotiation(Market.playerBuildingId, deal.negotiationId!);
        Market.selectedSlot = null;
        if (response.isSuccess)
            CheckReloadPage();
        else
            popupNegotiationAlreadyBeenDone.FillPopup(MenuType.NEGOTIATIONS, deal.negotiationType);
    });

    /// <summary>Takes the selected deal off the market. Fails if another player has accepted it in the meantime.</summary>
    public Task RemoveNegotiation() => requests.RunUnlessBusy(async () =>
    {
        var deal = Market.SelectedDeal;
        SetInteractableCanvas(false);
        var response = await GlobalMarketRequests.RequestPostRemoveNegotiation(Market.playerBuildingId, deal.negotiationId!);
        Market.selectedSlot = null;
        if (!response.isSuccess)
        {
            popupNegotiationAlreadyBeenDone.FillPopup(MenuType.NEGOTIATIONS, deal.negotiationType);
            return;
        }

        Send(new OnGMNegotiationCompleted(deal, null));
        CheckReloadPage();
    });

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
        if (await GlobalMarketRequests.RequestPostCollectNegotiation(Market.playerBuildingId, deal.negotiationId!) is { isSuccess: true } && !IsDestroyed)
        {
            Send(new OnGMNegotiationCompleted(deal, true));
            // searches the cell of this slot again, because the cells may have changed their order while the request was running
            if (Array.Find(cells, cell => cell.playerNegotiationCellData?.globalMarketSlotSave.slotNumber == slot.slotNumber) is { } updatedCell)
                await updatedCell.PlayCollectAnimation(deal);
        }

        if (!IsDestroyed)
            await SetRequestGetGlobalMarketNegotiations();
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
