using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.UI;

/// <summary>The player's own deals, each a crate on the rack.</summary>
public class GlobalMarketNegotiationMenu : DeactivateCanvasView
{
    public MailHall room = null!;

    /// <summary>The newest deals come first, then the empty places.</summary>
    public GlobalMarketPlayerNegotiationCellView[] cells = [];
    public UIPage negotiationPage = null!;
    public GlobalMarketPopupNegotiationAlreadyBeenDone popupNegotiationAlreadyBeenDone = null!;

    /// <summary>Leads to another of the hall's menus.</summary>
    public Action<MenuType> callbackChangeMenu = null!;

    readonly OneAtATime requests = new();
    string? sentOffId;
    bool isFresh;

    static RuntimeGlobalMarketScriptable Container => Containers.Get<RuntimeGlobalMarketScriptable>();

    static GlobalMarketData Market => Container.Data;

    public Task AsyncFillMenu()
    {
        isFresh = true;
        return SetRequestGetGlobalMarketNegotiations();
    }

    /// <summary>Whoever comes back sees how his deals stand now.</summary>
    public void FillMenu()
    {
        if (!isFresh)
            UpdateGlobalMarketNegotiations();
        isFresh = false;
    }

    void UpdateGlobalMarketNegotiations() => SetRequestGetGlobalMarketNegotiations().Forget();

    async Task SetRequestGetGlobalMarketNegotiations()
    {
        SetInteractableCanvas(false);
        await Container.LoadBuilding(Market.playerBuildingId);
        if (IsDestroyed)
            return;
        GenerateNegotiationsCells();
        SetInteractableCanvas(true);
    }

    public void GenerateNegotiationsCells()
    {
        var slots = (Market.globalMarketSlots ?? []).OrderByDescending(static slot => slot.negotiationSaveData?.startDateTime ?? DateTime.MinValue).ToArray();
        var path = Containers.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.GLOBALMARKET)!.Data;
        var before = Array.ConvertAll(cells, static cell => cell.playerNegotiationCellData?.globalMarketSlotSave.slotNumber);
        for (var index = 0; index < cells.Length; index++)
        {
            if (index < slots.Length)
                cells[index].UpdateContent(new(slots[index], OnClickNegotiation, slot => CollectNegotiation(slot).Forget(), () => QuietRequests.Make(SetRequestGetGlobalMarketNegotiations).Forget()));
            else
                cells[index].UpdateContent(null, index == slots.Length ? path.GetLevelOfSlot(index + 1, BenefitType.SLOTS) : 0);
            // what has come from farther away would slide over all others
            if (index < slots.Length && Array.IndexOf(before, slots[index].slotNumber) is >= 0 and var last && last != index)
                cells[index].ComeFrom(cells[Math.Abs(last - index) == 1 ? last : index]);
        }
        if (sentOffId is not null && Array.Find(cells, cell => cell.playerNegotiationCellData?.globalMarketSlotSave.negotiationSaveData?.negotiationId == sentOffId) is { } sent)
            sent.place.SendOff().Forget();
        sentOffId = null;
        room.LightLamps(cells.Count(static cell => cell.currentStatus == GlobalMarketPlayerNegotiationCellView.SlotStatus.ACTIVE));
    }

    void OnClickNegotiation(GlobalMarketSlotSave slot)
    {
        Market.selectedSlot = slot;
        Send(new TriggerChangeSubPage(slot.negotiationSaveData is { } deal ? MarketPages.View(deal.negotiationType) : MarketPages.Choice));
    }

    // --- the server

    /// <summary>Puts what the player has composed on the market.</summary>
    public Task AddNegotiation() => requests.Do(async () =>
    {
        SetInteractableCanvas(false);
        if (await GlobalMarketRequests.RequestPostAddMarketNegotiation(Market.playerBuildingId, Market.selectedSlot!.slotNumber, Market.Deal) is { isSuccess: true, Result.marketNegotiation: { } added })
        {
            sentOffId = added.negotiationId;
            Send(new OnGMOfferCreated(added));
        }
        Market.ResetCreatedNegotiationAndSlot();
        callbackChangeMenu(MenuType.NEGOTIATIONS);
    });

    public Task RenewNegotiation(GlobalMarketSlotSave slot) => requests.Do(async () =>
    {
        var deal = slot.negotiationSaveData!;
        SetInteractableCanvas(false);
        var answer = await GlobalMarketRequests.RequestPostRenewMarketNegotiation(Market.playerBuildingId, deal.negotiationId!);
        Market.selectedSlot = null;
        if (answer.isSuccess)
            CheckReloadPage();
        else
            popupNegotiationAlreadyBeenDone.FillPopup(MenuType.NEGOTIATIONS, deal.negotiationType);
    });

    /// <summary>Takes the selected deal off the market, unless somebody has just agreed to it.</summary>
    public Task RemoveNegotiation() => requests.Do(async () =>
    {
        var deal = Market.Deal;
        SetInteractableCanvas(false);
        var answer = await GlobalMarketRequests.RequestPostRemoveNegotiation(Market.playerBuildingId, deal.negotiationId!);
        Market.selectedSlot = null;
        if (!answer.isSuccess)
        {
            popupNegotiationAlreadyBeenDone.FillPopup(MenuType.NEGOTIATIONS, deal.negotiationType);
            return;
        }
        Send(new OnGMNegotiationCompleted(deal, null));
        CheckReloadPage();
    });

    /// <summary>Fetches the money for a find, or the find that was looked for.</summary>
    Task CollectNegotiation(GlobalMarketSlotSave slot) => requests.Do(async () =>
    {
        var deal = slot.negotiationSaveData!;
        if (deal.negotiationType == TypeNegotiation.REQUISITION && !Containers.Get<RuntimePlayerInventoryScriptable>().Data.HasSpace())
        {
            InventoryIsFull.Open();
            return;
        }
        SetInteractableCanvas(false);
        if (await GlobalMarketRequests.RequestPostCollectNegotiation(Market.playerBuildingId, deal.negotiationId!) is { isSuccess: true } && !IsDestroyed)
        {
            Send(new OnGMNegotiationCompleted(deal, true));
            // the deals may have been read anew meanwhile
            if (Array.Find(cells, cell => cell.playerNegotiationCellData?.globalMarketSlotSave.slotNumber == slot.slotNumber) is { } crate)
                await crate.Unpack(deal);
        }
        if (!IsDestroyed)
            await SetRequestGetGlobalMarketNegotiations();
    });

    /// <summary>Back to the rack, or, who stands before it, a fresh look at it.</summary>
    public void CheckReloadPage()
    {
        if (negotiationPage.isPageEnabled)
            UpdateGlobalMarketNegotiations();
        else
            callbackChangeMenu(MenuType.NEGOTIATIONS);
    }
}
