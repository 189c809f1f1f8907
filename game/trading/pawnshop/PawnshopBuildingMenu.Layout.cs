namespace Vantor.UI;

partial class PawnshopBuildingMenu
{
    const float DrawerDelay = 1;

    /// <summary>Item cells that also show what an item could be worth if it hasn't been appraised.</summary>
    static readonly Template<ItemCell> cells = ItemLists.DraggableCellOf<DraggableItem>(ItemLists.BuildFace(info: new("could be real",
        static parent => parent.Child("worth").Filling().Add<ItemInfoViewReal>(static view => view.worthText = view.Object.TagBelow().TagLine()))));

    public static PawnshopBuildingMenu Build(SceneObject canvas, ShopRoom room)
    {
        var home = canvas.Child("pawnshop").Filling();
        return home.Add<PawnshopBuildingMenu>(menu =>
        {
            var page = home.Child("page").Filling();
            menu.room = room;
            menu.BuildRow(PlaceRow.Build(page, room.firstPlace, room.eye, ShopRoom.Spacing, SlotPawnshop.Height), BenefitType.SLOTS, AdLocations.PlaceIn(BuildingType.PAWNSHOP));
            menu.slotsComponent.purchasableSlotPrefab = GlassPlaces.ForSale;
            menu.slotsComponent.lockedSlotPrefab = GlassPlaces.Locked;
            menu.noItemMessage = Invitation(page);
            menu.BuildHead(page, new(Texts.Buildings, "pawnshop_building_name"));

            // below all popups: an item stays where it was dropped while the player is asked about it
            var above = home.Child("dragged").Filling();
            menu.UseDrawer(NewInventory.Build(page, above, TradedItems.ForSale, cell: cells), home);
            menu.inventory.SetInfoItemPrefab(ItemInfoViewPawnShop.OnHeldCard);
            menu.inventory.uiItemList.emptySlotText!.Get<Text>()!.Localized(new(Texts.Pawnshop, "nothing_to_sell"));

            menu.offerPopup = PawnshopCheckOfferPopup.Build(home);
            menu.removeItemPopup = PawnshopRemoveItemPopup.Build(home);
            menu.itemInfoView = ItemFullView.Build(home);
            menu.managerController = ManagerController.Build(page, home, CharacterType.AVA, new(Texts.Pawnshop, "manager_letter"));
            menu.managerController.OnCheckManagerPopUpTrigger += menu.CheckManagerPopUpTrigger;
            menu.managerController.OnVisualUpdate += menu.UpdateManager;
            menu.managerController.OnBoughtResponse += () => menu.OnUpdatePawnshop().Forget();
            (menu.scoutDialog, menu.dialogTransition, menu.character) = ScoutDialog.Build(home);
            PawnshopTipNotificationTriggerComponent.Build(menu, page);
            var shown = page.Fading();
            home.Add<RoomPage>(one => one.transitions = [shown]);
        });
    }

    /// <summary>Builds the sign that explains the pawnshop while its counter is empty.</summary>
    static GroupTransition Invitation(SceneObject page)
    {
        var sign = page.Child("invitation").Pinned(new(0.5f, 1), new(520, 48), new(0, -150));
        sign.Painted(Theme.Pill);
        sign.Text(new LocalizedText(Texts.Pawnshop, "empty_counter"), Theme.OnGlass).Object.Filling(Theme.Space);
        return sign.Popping();
    }
}
