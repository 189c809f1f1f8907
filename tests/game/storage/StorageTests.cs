namespace Tests.Game.Storage;

public sealed class StorageTests : UiTest
{
    const int StorageLevel = 2, MaxItems = 50, MaxMaterials = 100, ToolCount = 3;

    readonly PlayerInventoryData inventory = new() { itemsLimitCount = MaxItems };
    readonly PlayerWalletData wallet;
    readonly StorageBuildingMenu menu;
    readonly UIPage page;

    public StorageTests()
    {
        GameData.Player.playerInventory = inventory;
        wallet = GameData.Wallet;
        wallet.materialsWallet = new()
        {
            materialsLimitCount = MaxMaterials,
            materialsData = [new() { currencyType = CurrencyType.TOOL, value = ToolCount }, new() { currencyType = CurrencyType.GLASS }],
        };
        GameData.PlayerCity
            .AddNewBuildingSaveData(new() { buildingType = BuildingType.DEPOSIT, playerBuildingId = "storage", level = StorageLevel });

        // builds the storage's page, which loads its contents each time it opens
        menu = StorageBuildingMenu.Build(Screen);
        page = BuildingPageRegistry.AddPageComponent<UIPage>(menu);
        page.onEnterPage.Add(() => menu.Load().Forget());
        StepWorld();
    }

    void OpenStorage()
    {
        page.DoPageOpen();
        StepWorld(20);
    }

    static RuntimeItemData CreateItem(string id, int price = 0) =>
        new() { playerItemId = id, itemConfigId = "tin_robot", price = price, appraisalStatus = AppraisalStatus.UNAPPRAISABLE };

    /// <summary>Gives the player an intact scrapyard, which unlocks the materials tab.</summary>
    static void AddScrapyard() =>
        GameData.PlayerCity.AddNewBuildingSaveData(new() { buildingType = BuildingType.DISMANTLE, playerBuildingId = "works" });

    static bool IsVisible(SceneObject target) => target.IsActiveInHierarchy;

    [Fact]
    public void Empty_storage_shows_a_message_and_a_button_to_the_auctions()
    {
        OpenStorage();
        Assert.True(IsVisible(menu.noItemsText));
        Assert.True(IsVisible(menu.goButton.Object));
        Assert.True(IsVisible(menu.emptyStorageText));

        // without any item, the player can't be asked to select one
        var selectItemText = menu.noSelectionText[0];
        Assert.False(IsVisible(selectItemText));

        // one tab counts the items, and the other one the materials
        Assert.Equal([$"0/{MaxItems}", $"{ToolCount}/{MaxMaterials}"], menu.txtTabCapacities.Select(static text => text.Content));
        Assert.Equal($"Level {StorageLevel}", menu.levelText!.Content);
    }

    [Fact]
    public void Storage_list_updates_with_the_inventory_and_selects_the_first_item()
    {
        // the most expensive item comes first in the list
        inventory.itemsData.AddRange([CreateItem("cheap", price: 1), CreateItem("expensive", price: 9)]);
        OpenStorage();
        Assert.Equal("expensive", menu.uiItemCard.runtimeItemData!.playerItemId);

        // the server sends a new inventory, in which an even more expensive item has replaced the cheap one
        List<RuntimeItemData> newItems = [CreateItem("most expensive", price: 20), CreateItem("expensive", price: 9)];
        inventory.UpdateValues(new() { itemsLimitCount = MaxItems, itemsData = newItems });

        // the items must have got their settings, which say that they are toys
        Assert.Equal("toys", inventory.itemsData[0].Definition.category);

        // the list must show the new item, and select it
        StepWorld(2);
        Assert.Equal(["most expensive", "expensive"], menu.itemsHolder.ItemCells.Select(static cell => cell.runtimeItemData!.playerItemId));
        Assert.Equal("most expensive", menu.uiItemCard.runtimeItemData!.playerItemId);
        Assert.Equal($"2/{MaxItems}", menu.txtTabCapacities[0].Content);
    }

    [Fact]
    public void Materials_tab_stays_locked_until_the_scrapyard_is_repaired()
    {
        // a tap on the locked tab shows a message, and the items tab stays open
        OpenStorage();
        Tap(StorageBuildingMenu.TAB_MATERIAL);
        Assert.True(IsVisible(menu.itemTab));
        Assert.True(menu.lockedMessage.transition.hasEntered);
        Assert.Equal("Repair the Scrapyard first. Level 7 needed.", menu.lockedMessage.text.Content);

        // the message stays for four seconds, which is long enough to read it, and disappears in the fifth
        StepWorld(4 * GameTime.StepsPerSecond);
        Assert.True(menu.lockedMessage.transition.hasEntered);
        StepWorld(GameTime.StepsPerSecond);
        Assert.False(menu.lockedMessage.transition.hasEntered);

        // the scrapyard must unlock the tab, which then asks the player to select a material
        AddScrapyard();
        menu.Load().Forget();
        Tap(StorageBuildingMenu.TAB_MATERIAL);
        var selectMaterialText = menu.noSelectionText[1];
        Assert.False(IsVisible(menu.itemTab));
        Assert.True(IsVisible(selectMaterialText));
    }

    [Fact]
    public void Storage_closed_on_the_materials_tab_opens_again_on_the_items_tab()
    {
        inventory.itemsData.Add(CreateItem("lamp"));
        AddScrapyard(); // unlocks the materials tab

        // closes the storage while the materials tab is open
        OpenStorage();
        Tap(StorageBuildingMenu.TAB_MATERIAL);
        StepWorld(20);
        page.DoPageClose();
        StepWorld(30);

        // the items tab must open, with the first item selected
        OpenStorage();
        Assert.Equal(StorageBuildingMenu.TAB_ITEMS, menu.tabGroup.selectedTab!.id);
        Assert.True(IsVisible(menu.itemTab));
        Assert.Equal("lamp", menu.uiItemCard.runtimeItemData!.playerItemId);
        Assert.True(IsVisible(menu.uiItemCard.Object));

        // the materials tab must still work
        Tap(StorageBuildingMenu.TAB_MATERIAL);
        Assert.False(IsVisible(menu.itemTab));
    }

    [Fact]
    public void Details_of_the_new_tab_follow_directly_after_those_of_the_old_one()
    {
        inventory.itemsData.Add(CreateItem("lamp"));
        AddScrapyard();
        OpenStorage();
        Tap(StorageBuildingMenu.TAB_MATERIAL);
        StepWorld(6);

        var itemDetails = menu.uiItemCard.Object.Parent!.Rect!.WorldBounds;
        var materialDetails = menu.uiMaterialCard.Object.Parent!.Rect!.WorldBounds;
        var detailsArea = menu.uiItemCard.Object.Parent.Parent!.Rect!.WorldBounds;
        Assert.InRange(materialDetails.Min.X, detailsArea.Min.X + 1, detailsArea.Max.X - 1);
        Assert.Equal(itemDetails.Max.X, materialDetails.Min.X, 0.1f);
    }

    [Fact]
    public void Storage_panel_fits_into_a_tall_window_and_adapts_when_the_window_becomes_wide()
    {
        inventory.itemsData.Add(CreateItem("lamp"));
        World.Ui.ScreenSizeInPixels = new(720, 1280);
        OpenStorage();
        var list = menu.itemTab.Rect!;
        var details = menu.uiItemCard.Rect;
        Assert.True(details.WorldBounds.Max.Y < list.WorldBounds.Min.Y, "the details aren't below the list");
        AssertIsOnScreen(details);

        World.Ui.ScreenSizeInPixels = Canvas.ReferenceSize;
        StepWorld(3);
        Assert.True(details.WorldBounds.Min.X > list.WorldBounds.Max.X, "the details aren't beside the list");
        AssertIsOnScreen(details);

        void AssertIsOnScreen(AnchoredRect element)
        {
            var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
            Assert.Equal(element.WorldBounds, element.WorldBounds.Intersect(screen));
        }
    }

    [Fact]
    public void Deleting_materials_twice_sends_one_request_with_the_chosen_amount()
    {
        List<TriggerWebRequest> sentRequests = [];
        EventManager.Instance.AddListener<TriggerWebRequest>(sentRequests.Add);
        var popup = OpenToolDeletionPopup();

        // the amount must not exceed the tools that the player owns
        for (var tap = 0; tap < ToolCount + 2; tap++)
            popup.AddAmount();
        Assert.Equal($"{ToolCount}", popup.amountText.Content);

        // reduces the amount to 0 again. Then, holding the button for 33 steps must raise it by two
        for (var tap = 0; tap < ToolCount; tap++)
            popup.RemoveAmount();
        StepWorld(30);
        HoldButton(popup.moreButton, steps: 33);
        Assert.Equal("2", popup.amountText.Content);

        // the player confirms twice, but the game must send only one request
        popup.DeleteMaterial().Forget();
        popup.DeleteMaterial().Forget();
        using var body = JsonDocument.Parse(Assert.Single(sentRequests).jsonBody);
        Assert.Equal("TOOL", body.RootElement.GetProperty("materialType").ToString());
        Assert.Equal(2, body.RootElement.GetProperty("amount").GetInt32());
    }

    /// <summary>Opens the popup in which the player chooses how many tools to delete.</summary>
    DeleteMaterialView OpenToolDeletionPopup()
    {
        var popup = DeleteMaterialView.Build(Screen);
        inventory.materialSelectedForDeletion = wallet.materialsWallet.materialsData[0];
        popup.uiPage.SetPageEnableStatus(true);
        return popup;
    }

    void HoldButton(Component button, int steps)
    {
        var position = button.Rect.WorldBounds.Centre;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, position));
        StepWorld(steps);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, position));
        StepWorld(2);
    }
}
