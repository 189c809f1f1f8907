using Vantor.App;

namespace Vantor;

/// <summary>Opens the pawnshop's page in different states, for screenshots.</summary>
public sealed class PawnshopPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        // one day passes before the page opens, so that buyers have come
        new("pawnshop buyers", static () => EnterPawnshop(static _ => { })) { DaysSinceTestPlayerJoined = 1 },
        new("pawnshop good offer",
            static () => EnterPawnshop(static menu => GetSlotsWithBuyer(menu)[^1].OpenCheckOfferPopup())) { DaysSinceTestPlayerJoined = 1 },
        new("pawnshop bad offer",
            static () => EnterPawnshop(static menu => GetSlotsWithBuyer(menu)[0].OpenCheckOfferPopup())) { DaysSinceTestPlayerJoined = 1 },
        new("pawnshop sale", static () => EnterPawnshop(static menu => menu.CallLater(4, () => AcceptBestOffer(menu)))) { DaysSinceTestPlayerJoined = 1 },
        new("pawnshop take back", static () => EnterPawnshop(static menu => menu.GetSlots()[0].onClickRemove.Invoke())),
        new("pawnshop question", static () => EnterPawnshop(static menu => menu.ShowSaleQuestion(isRepeated: false).Forget())),
        new("pawnshop question about a swap", static () => EnterPawnshop(static menu => menu.ShowSaleQuestion(isRepeated: true).Forget())),
    ];

    static async Task EnterPawnshop(Action<PawnshopBuildingMenu> onOpened)
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.PAWNSHOP));
        onOpened(World.Current.Scenes.Find<PawnshopBuildingMenu>()!);
    }

    static void AcceptBestOffer(PawnshopBuildingMenu menu)
    {
        var slot = GetSlotsWithBuyer(menu)[^1];
        menu.slotRow.ScrollToSlot(menu.GetSlots().IndexOf(slot));
        slot.AcceptOffer(slot.GetOfferData()!);
    }

    /// <summary>Returns the slots whose item a buyer wants, sorted by the buyer's offer: the worst offer comes first.</summary>
    static SlotPawnshop[] GetSlotsWithBuyer(PawnshopBuildingMenu menu) =>
        [.. menu.GetSlots().Where(static slot => slot.HasBuyer).OrderBy(static slot => slot.GetOfferData()!.priceDiff)];
}
