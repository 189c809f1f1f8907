namespace Vantor.UI;

partial class PawnshopBuildingMenu
{
    const float DrawerDelay = 1;

    /// <summary>Template of an item cell. For an item that hasn't been appraised, it also shows the price that the item has if it is authentic.</summary>
    static readonly PooledTemplate<ItemCell> cells = ItemListFactory.CreateDraggableCell<DraggableItem>(
        ItemListFactory.CreateContentTemplate(info: new("could be real",
            static parent => parent.Child("worth").FillParent()
                .Add<ItemInfoViewAuthenticPrice>(static view => view.worthText = view.Object.AddTagBelow().AddTagText()))));

    public static PawnshopBuildingMenu Build(SceneObject canvas, PawnshopRoom room)
    {
        var root = canvas.Child("pawnshop").FillParent();
        return root.Add<PawnshopBuildingMenu>(menu =>
        {
            var page = root.Child("page").FillParent();
            menu.room = room;
            menu.SetSlotRow(RoomSlotRow.Build(page, room.firstPlace, room.camera, PawnshopRoom.Spacing, SlotPawnshop.Height),
                BenefitType.SLOTS, AdLocations.GetSlotRentalId(BuildingType.PAWNSHOP));
            menu.slotsComponent.purchasableSlotPrefab = CounterSlotTemplates.ForSale;
            menu.slotsComponent.lockedSlotPrefab = CounterSlotTemplates.Locked;
            menu.noItemMessage = BuildEmptySign(page);
            menu.BuildHeader(page, new(Texts.Buildings, "pawnshop_building_name"));

            // dragged items are drawn below all popups, because an item stays where it was dropped while a popup asks the player about it
            var draggingLayer = root.Child("dragged").FillParent();
            menu.SetItemDrawer(NewInventory.Build(page, draggingLayer, TradeSorterSettings.ForSale, cellTemplate: cells), root);
            menu.inventory.SetInfoItemPrefab(ItemInfoViewPawnShop.HeldCardTemplate);
            menu.inventory.uiItemList.emptySlotText!.Get<Text>()!.Localized(new(Texts.Pawnshop, "nothing_to_sell"));

            menu.offerPopup = PawnshopCheckOfferPopup.Build(root);
            menu.removeItemPopup = PawnshopRemoveItemPopup.Build(root);
            menu.itemInfoView = ItemFullView.Build(root);
            menu.managerController = ManagerController.Build(page, root, CharacterType.AVA, new(Texts.Pawnshop, "manager_letter"));
            menu.managerController.OnCheckManagerPopUpTrigger += menu.CheckManagerPopUpTrigger;
            menu.managerController.OnVisualUpdate += menu.UpdateManager;
            menu.managerController.OnBoughtResponse += () => menu.OnUpdatePawnshop().Forget();
            (menu.scoutDialog, menu.dialogTransition, menu.character) = ScoutDialog.Build(root);
            PawnshopTipNotificationTriggerComponent.Build(menu, page);
            var shown = page.AddFadeTransition();
            root.Add<RoomPage>(roomPage => roomPage.transitions = [shown]);
        });
    }

    /// <summary>Builds the sign that explains the pawnshop while its counter is empty.</summary>
    static GroupTransition BuildEmptySign(SceneObject page)
    {
        var sign = page.Child("invitation").PinAt(new(0.5f, 1), new(520, 48), new(0, -150));
        sign.AddBackground(Theme.Pill);
        sign.Text(new LocalizedText(Texts.Pawnshop, "empty_counter"), Theme.TextOnGlass).Object.FillParent(Theme.SpacingS);
        return sign.AddScaleTransition();
    }
}
