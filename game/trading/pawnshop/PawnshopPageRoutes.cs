using Vantor.App;

namespace Vantor;

/// <summary>Routes to different states of the pawnshop's page, for screenshots.</summary>
public sealed class PawnshopPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        // a day passes first, so that buyers have come
        new("pawnshop buyers", static () => Enter(static _ => { })) { DaysPlayed = 1 },
        new("pawnshop good offer", static () => Enter(static shop => GetSlotsWithBuyer(shop)[^1].OpenCheckOfferPopup())) { DaysPlayed = 1 },
        new("pawnshop bad offer", static () => Enter(static shop => GetSlotsWithBuyer(shop)[0].OpenCheckOfferPopup())) { DaysPlayed = 1 },
        new("pawnshop sale", static () => Enter(static shop => shop.CallLater(4, () =>
        {
            var slot = GetSlotsWithBuyer(shop)[^1];
            shop.row.ScrollTo(shop.GetSlots().IndexOf(slot));
            slot.AcceptOffer(slot.GetOfferData()!);
        }))) { DaysPlayed = 1 },
        new("pawnshop take back", static () => Enter(static shop => shop.GetSlots()[0].onClickRemove.Invoke())),
        new("pawnshop question", static () => Enter(static shop => shop.ShowQuestion(isRepeated: false).Forget())),
        new("pawnshop question about a swap", static () => Enter(static shop => shop.ShowQuestion(isRepeated: true).Forget())),
    ];

    static async Task Enter(Action<PawnshopBuildingMenu> look)
    {
        await PageRoute.Open(BuildingInteriors.GetPageName(BuildingType.PAWNSHOP));
        look(World.Current.Scenes.Find<PawnshopBuildingMenu>()!);
    }

    /// <summary>Returns the slots with an offer, the worst offer first.</summary>
    static SlotPawnshop[] GetSlotsWithBuyer(PawnshopBuildingMenu shop) =>
        [.. shop.GetSlots().Where(static slot => slot.GetOfferData() is { HasBuyer: true }).OrderBy(static slot => slot.GetOfferData()!.priceDiff)];
}
