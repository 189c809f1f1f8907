namespace Tests.Game.Items;

public sealed class ItemViewTests : UiTest
{
    static RuntimeItemData CreateItem(string itemConfigId = "tin_robot", ItemState state = ItemState.NORMAL,
        AppraisalStatus appraisal = AppraisalStatus.AUTHENTIC)
    {
        var item = GameData.Items.CreateRuntimeItemById(itemConfigId);
        item.state = state;
        item.appraisalStatus = appraisal;
        item.price = 1234;
        return item;
    }

    static int FindIndexOfShownIcon(SceneObject[] icons) => Array.FindIndex(icons, static icon => icon.IsActiveSelf);

    [Theory]
    [InlineData(ItemState.NORMAL, AppraisalStatus.REPLICA, true)]
    [InlineData(ItemState.BROKEN, AppraisalStatus.REPLICA, false)]
    [InlineData(ItemState.NORMAL, AppraisalStatus.UNAPPRAISABLE, true)]
    public void Item_card_shows_the_condition_and_hides_the_appraisal_of_broken_items(ItemState state, AppraisalStatus appraisal, bool showsAppraisal)
    {
        var card = Screen.AddItemCard();
        card.hideAppraisalIfDamaged = true;
        card.Fill(CreateItem(state: state, appraisal: appraisal)).Forget();

        // the icons are in the order of the enum's values
        var shownState = (ItemState)FindIndexOfShownIcon(card.stateIcons);
        Assert.Equal(state, shownState);

        // the icons for the appraisal have a common parent, which can be hidden
        var appraisalArea = card.appraisalStatusIcons[0].Parent!;
        Assert.Equal(showsAppraisal, appraisalArea.IsActiveSelf);
        if (showsAppraisal)
        {
            var shownAppraisal = (AppraisalStatus)FindIndexOfShownIcon(card.appraisalStatusIcons);
            Assert.Equal(appraisal, shownAppraisal);
        }
    }

    [Theory]
    [InlineData("coffee_mug", true, AppraisalStatus.UNAPPRAISED, "Find them all: ", "unappraised")]
    [InlineData("coffee_mug", false, AppraisalStatus.REPLICA, null, "replica")]
    [InlineData("top_hat", true, AppraisalStatus.UNAPPRAISABLE, null, "")]
    // this item can't be appraised, but others of its kind can, so the card says so
    [InlineData("tin_robot", false, AppraisalStatus.UNAPPRAISABLE, null, "nothing to appraise")]
    public void Large_item_card_describes_the_scavenge_hunt_and_the_appraisal_status(string itemConfigId, bool isNew,
        AppraisalStatus appraisal, string? expectedHunt, string expectedAppraisal)
    {
        // marks the items that can be found in a scavenge hunt, such as the coffee mug
        GameData.Items.InitializeScavengeItems();
        var item = CreateItem(itemConfigId, appraisal: appraisal);
        item.isNew = isNew;
        var card = Screen.AddLargeItemCard();
        card.Fill(item).Forget();

        var showsHunt = expectedHunt is not null;
        Assert.Equal(showsHunt, card.scavengeNotification!.IsActiveSelf);
        Assert.Equal(showsHunt, card.txtMapLocation!.Object.Parent!.IsActiveSelf);
        Assert.StartsWith(expectedHunt ?? "", card.txtMapLocation.Content, StringComparison.Ordinal);
        Assert.Equal(expectedAppraisal, card.txtAppraisalStatus!.Content);
    }

    [Fact]
    public void Item_card_shows_the_acquisition_date_in_local_time()
    {
        var originalZone = Environment.GetEnvironmentVariable("TZ");
        try
        {
            SetTimeZone("America/Los_Angeles");
            var item = CreateItem();
            item.acquisitionDate = new(2026, 5, 2, 1, 0, 0, DateTimeKind.Utc);
            var card = Screen.AddLargeItemCard();
            card.Fill(item).Forget();

            // at one o'clock in the morning UTC, it is still the evening before in Los Angeles
            Assert.Equal("5/1/2026", card.txtAcquisitionDate!.Content);
        }
        finally
        {
            SetTimeZone(originalZone);
        }

        static void SetTimeZone(string? timeZone)
        {
            Environment.SetEnvironmentVariable("TZ", timeZone);
            TimeZoneInfo.ClearCachedData();
        }
    }

    [Fact]
    public void Item_card_shows_its_price_or_net_worth_as_configured()
    {
        const string coinIcon = "<sprite=0>", networthIcon = "<sprite=5>";

        // a card usually shows the price of this single item, which is 1,234 coins
        var item = CreateItem();
        var card = Screen.AddItemCard();
        card.Fill(item).Forget();
        Assert.Equal($"{coinIcon} 1,234", card.txtPrice!.Content);

        // the full price is that of a clean, undamaged item of the same kind
        card.Fill(item, useFullPrice: true).Forget();
        Assert.Equal($"{coinIcon} {item.Definition.price:N0}", card.txtPrice.Content);

        // a card can also show the net worth instead of the price
        var networthCard = Screen.AddItemCard();
        networthCard.useNWInsteadOfPrice = true;
        networthCard.Fill(item).Forget();
        Assert.Equal($"{networthIcon} {item.Definition.networth:N0}", networthCard.txtPrice!.Content);

        // an appraised item has its own net worth, which the card must show instead of the usual one
        var appraisedItem = CreateItem();
        appraisedItem.networth = 4 * item.Definition.networth;
        networthCard.Fill(appraisedItem).Forget();
        Assert.Equal($"{networthIcon} {appraisedItem.networth:N0}", networthCard.txtPrice.Content);
    }

    [Fact]
    public void Item_card_follows_a_language_change_at_once()
    {
        var card = Screen.AddItemCard();
        card.Fill(CreateItem()).Forget();
        StringTables.Language = "de";
        var germanName = card.txtName!.Content;
        var germanPrice = card.txtPrice!.Content;

        // change the language back before any check can fail, because it would also apply to the next tests
        StringTables.Language = "en";
        Assert.StartsWith("Blech", germanName, StringComparison.Ordinal);
        Assert.Equal("<sprite=0> 1.234", germanPrice);
        Assert.Equal("Tin Robot", card.txtName.Content);
        Assert.Equal("<sprite=0> 1,234", card.txtPrice.Content);
    }

    [Fact]
    public void Item_card_shows_only_the_first_filter_that_excludes_the_item()
    {
        var card = Screen.AddItemCard();
        card.Fill(CreateItem(state: ItemState.DIRTY)).Forget();

        // both filters exclude the item, because it is dirty and not common
        var filters = new RuntimeSortFilterData().SetFilterRarity(Rarity.COMMON).SetFilterState(ItemState.NORMAL);
        card.SetSorterData(filters);

        // the card has a label for each filter; the one for the state comes first
        var shownLabels = card.itemFilterComponents.Where(static label => label.components[0].IsActiveSelf);
        Assert.Equal(ItemFilter.STATE, Assert.Single(shownLabels).filter);
    }

    [Fact]
    public void Item_reveal_closes_by_itself_and_calls_its_callback_once()
    {
        var callbackCount = 0;
        var view = ItemRevealView.Build(Screen);
        StepWorld();
        view.Fill(CreateItem(), callbackAnimation: () => callbackCount++);
        view.Open();

        // the view closes after 180 steps, which are three seconds
        StepWorld(170);
        Assert.Equal(0, callbackCount);
        StepWorld(15);
        Assert.Equal(1, callbackCount);

        // closing it again must not call the callback again
        view.Close();
        Assert.Equal(1, callbackCount);
    }

    /// <param name="unlockedStories">How many of the item's two stories are unlocked. Null if the player's catalogue doesn't contain the item.</param>
    [Theory]
    [InlineData(null, false)]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void Item_details_show_only_unlocked_stories(int? unlockedStories, bool showsStories)
    {
        var view = ItemFullView.Build(Screen);
        var item = CreateItem();
        StepWorld();

        // the player's catalogue stores how many stories are unlocked
        var catalogEntry = unlockedStories is { } count ? new CatalogSaveData { numLore = count } : null;
        view.FillView(item, catalogSaveData: catalogEntry);
        StepWorld(30);
        var storyView = view.itemLoreView;
        Assert.Equal(showsStories, storyView.Object.IsActiveSelf);
        if (!showsStories)
            return;

        // each story has a tab; the first one is open, and the second one is locked
        var tabs = storyView.loreTabGroup.tabs;
        Assert.Equal([Tab.TabState.SELECTED, Tab.TabState.LOCKED], tabs.Select(static tab => tab.tabState));

        // after a tap on the locked tab, the first story must still be open
        tabs[1].OnClick();
        Assert.Equal(item.Definition.GetLore(1), storyView.loreText.Content);
    }

    /// <param name="needsAppraisal">Whether items of this kind can be appraised. If so, an appraisal unlocks the second story.</param>
    [Theory]
    [InlineData("top_hat", false)]
    [InlineData("tin_robot", true)]
    public void The_hint_at_a_locked_story_mentions_an_appraisal_if_one_is_needed(string itemConfigId, bool needsAppraisal)
    {
        // the player's catalogue says that only the first story is unlocked
        var view = ItemFullView.Build(Screen);
        StepWorld();
        var catalogEntry = new CatalogSaveData { numLore = 1 };
        view.FillView(CreateItem(itemConfigId), catalogSaveData: catalogEntry);
        StepWorld(30);

        // a tap on the tab of the second story opens the hint
        var lockedTab = view.itemLoreView.loreTabGroup.tabs[1];
        lockedTab.OnClick();
        var hint = view.Object.GetInBranch<PopupChoice>()!.txtMessage.Content;
        var mentionsAppraisal = hint.Contains("appraised", StringComparison.Ordinal);
        Assert.Equal(needsAppraisal, mentionsAppraisal);
    }

    [Fact]
    public void Held_item_shows_how_long_each_building_needs_for_it()
    {
        var cell = ItemCell.Create(ItemListFactory.CellTemplate, Screen);
        cell.SetItem(CreateItem()).Forget();

        // while the player holds an item, each of these buildings shows its own panel beside it
        PooledTemplate<ItemInfoView>[] panelTemplates =
        [
            WorkshopItemInfoTemplates.AppraisalInfoTemplate,
            WorkshopItemInfoTemplates.RepairInfoTemplate,
            ItemInfoViewPawnShop.HeldCardLabelTemplate,
            WorkshopItemInfoTemplates.ItemDismantlingInfoTemplate,
        ];
        foreach (var template in panelTemplates)
        {
            var panel = template.Take(Screen);
            panel.ShowForCell(cell);

            // the text must contain a number, which is the duration
            Assert.Matches(@"\d", panel.text!.Content);
        }
    }
}
