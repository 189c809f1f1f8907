namespace Vantor.UI;

partial class PawnshopBuildingMenu
{
    const float DrawerDelaySeconds = 1;

    /// <summary>Template of an item cell. If the player has a college, it also shows the price that an unappraised item has if it is authentic.</summary>
    static readonly PooledTemplate<ItemCell> itemCellTemplate = ItemListFactory.CreateDraggableCellTemplate<DraggableItem>(
        ItemListFactory.CreateCellContentTemplate(infoPanelTemplate: new("could be real",
            static parent => parent.AddChild("worth").FillParent()
                .Add<PriceIfAuthenticView>(static view => view.priceIfAuthenticText = view.Object.AddTagAtBottom().AddTagText()))));

    public static PawnshopBuildingMenu Build(SceneObject canvas, PawnshopRoom room)
    {
        var root = canvas.AddChild("pawnshop").FillParent();
        return root.Add<PawnshopBuildingMenu>(menu =>
        {
            var page = root.AddChild("page").FillParent();
            menu.room = room;
            menu.SetSlotRow(RoomSlotRow.Build(page, room.firstSlotPoint, room.camera, PawnshopRoom.MetresBetweenSlotCentres, SlotPawnshop.HeightAboveCounter),
                BenefitType.SLOTS, AdLocationIds.GetSlotRentalId(BuildingType.PAWNSHOP));
            menu.slotsComponent.purchasableSlotPrefab = PawnshopCounterSlotTemplates.PurchasableSlotTemplate;
            menu.slotsComponent.lockedSlotPrefab = PawnshopCounterSlotTemplates.LockedSlotTemplate;
            menu.noItemMessage = BuildEmptySign(page);
            menu.AddHeader(page, new(TextTables.Buildings, "pawnshop_building_name"));

            // draws dragged items below all popups, because a dropped item stays in its place while a popup asks the player about it
            var draggingLayer = root.AddChild("dragged").FillParent();
            menu.SetItemDrawer(NewInventory.Build(page, draggingLayer, TradeItemListSettings.PawnshopListSettings, cellTemplate: itemCellTemplate), root);
            menu.inventory.SetInfoItemPrefab(ItemInfoViewPawnShop.HeldCardTemplate);
            menu.inventory.uiItemList.emptySlotText!.Get<Text>()!.Localize(new(TextTables.Pawnshop, "nothing_to_sell"));

            menu.offerPopup = PawnshopCheckOfferPopup.Build(root);
            menu.removeItemPopup = PawnshopRemoveItemPopup.Build(root);
            menu.itemInfoView = ItemFullView.Build(root);
            menu.managerController = ManagerController.CreateManager(page, root, CharacterType.AVA, new(TextTables.Pawnshop, "manager_letter"));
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
        var sign = page.AddChild("invitation").PinAt(Anchor.Top, size: new(520, 48), offset: new(0, -150));
        sign.AddBackground(Theme.Pill);
        sign.AddText(new LocalizedText(TextTables.Pawnshop, "empty_counter"), Theme.TextOnGlass).FillParent(Theme.SpacingS);
        return sign.AddScaleTransition();
    }
}
