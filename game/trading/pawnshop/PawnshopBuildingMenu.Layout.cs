namespace Vantor.UI;

partial class PawnshopBuildingMenu
{
    static readonly PooledTemplate<ItemInfoView> priceIfAuthenticTemplate = new("could be real", static parent =>
        parent.AddChild("worth").FillParent().Add<PriceIfAuthenticView>(static view =>
            view.priceIfAuthenticText = view.Object.AddTagAtBottom().AddTagText()));

    /// <summary>Template of an item cell. If the player has a college, it also shows the price that an unappraised item has if it is authentic.</summary>
    static readonly PooledTemplate<ItemCell> itemCellTemplate = ItemListFactory.CreateDraggableCellTemplate<DraggableItem>(
        ItemListFactory.CreateCellContentTemplate(infoPanelTemplate: priceIfAuthenticTemplate));

    public static PawnshopBuildingMenu Build(SceneObject canvas, PawnshopRoom room)
    {
        var root = canvas.AddChild("pawnshop").FillParent();
        return root.Add<PawnshopBuildingMenu>(menu =>
        {
            menu.room = room;
            var page = root.AddChild("page").FillParent();
            menu.BuildSlotRow(page);
            menu.noItemMessage = BuildEmptyCounterMessage(page);
            menu.AddHeader(page, new(TextTables.Buildings, "pawnshop_building_name"));
            menu.BuildItemDrawer(root, page);

            menu.offerPopup = PawnshopCheckOfferPopup.Build(root);
            menu.removeItemPopup = PawnshopRemoveItemPopup.Build(root);
            menu.itemInfoView = ItemFullView.Build(root);
            menu.BuildManager(root, page);

            // this dialog asks for a confirmation before the player sells an item of a collection
            (menu.scoutDialog, menu.dialogTransition, menu.character) = ScoutDialog.Build(root);

            // adds the tips that point to an empty slot and to the exit
            PawnshopTipNotificationTriggerComponent.Build(menu, page);

            var pageTransition = page.AddFadeTransition();
            root.Add<RoomPage>(roomPage => roomPage.transitions = [pageTransition]);
        });
    }

    /// <summary>Builds the row of slots along the counter.</summary>
    void BuildSlotRow(SceneObject page)
    {
        var row = RoomSlotRow.Build(page, room.firstSlotPoint, room.camera, PawnshopRoom.MetresBetweenSlotCentres, SlotPawnshop.HeightAboveCounter);

        // moves the first buyer to the right of the door, so that the player sees who comes in. In a tall window, the door is nearer to the edge
        const float space = 100, spaceInTallWindow = 330;
        row.spaceOnLeft = World.Ui.IsScreenTall ? spaceInTallWindow : space;
        SetSlotRow(row, BenefitType.SLOTS, AdLocationIds.GetSlotRentalId(BuildingType.PAWNSHOP));
        slotsComponent.purchasableSlotPrefab = PawnshopCounterSlotTemplates.PurchasableSlotTemplate;
        slotsComponent.lockedSlotPrefab = PawnshopCounterSlotTemplates.LockedSlotTemplate;
    }

    /// <summary>Builds the drawer with the items that the player can sell.</summary>
    void BuildItemDrawer(SceneObject root, SceneObject page)
    {
        // items that the player drags are drawn in front of the page, but behind the popups that ask about a dropped item
        var draggingLayer = root.AddChild("dragged").FillParent();
        inventory = NewInventory.Build(page, draggingLayer, TradeItemListSettings.PawnshopListSettings, cellTemplate: itemCellTemplate);

        // a tap on an item moves it to the counter. The text about the added item is above the item
        var itemTapHandler = BuildItemTapHandler(tapOwner: root);
        itemTapHandler.addedMessageHeight = 0.85f;
        itemTapHandler.addedMessageRise = 20;

        // while the player presses or drags an item, a label shows how long it would wait for a buyer
        inventory.SetInfoItemPrefab(ItemInfoViewPawnShop.HeldCardLabelTemplate);

        // the text of an empty drawer
        inventory.uiItemList.emptySlotText!.Get<Text>()!.Localize(new(TextTables.Pawnshop, "nothing_to_sell"));
    }

    /// <summary>Builds the controls with which the player hires a manager, who shortens the wait for buyers.</summary>
    void BuildManager(SceneObject root, SceneObject page)
    {
        managerController = ManagerController.AddManager(page, root, CharacterType.AVA, new(TextTables.Pawnshop, "manager_letter"));
        managerController.OnCheckManagerPopUpTrigger += CheckManagerPopUpTrigger;
        managerController.OnVisualUpdate += UpdateManager;
        managerController.OnBoughtResponse += () => OnUpdatePawnshop().Forget();
    }

    /// <summary>Builds the message that explains the pawnshop while its counter is empty.</summary>
    static GroupTransition BuildEmptyCounterMessage(SceneObject page)
    {
        // below the cushions and above the drawer, where it covers neither the window nor the buyers
        var sign = page.AddChild("invitation").PinAt(Anchor.BottomLeft, size: new(480, 44), offset: new(Theme.SpacingL, 210));
        sign.AddBackground(Theme.Pill);
        sign.AddText(new LocalizedText(TextTables.Pawnshop, "empty_counter"), Theme.TextOnGlass).FillParent(Theme.SpacingS);
        return sign.AddScaleTransition();
    }
}
