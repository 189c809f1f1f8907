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

    static int FindShownIndex(SceneObject[] icons) => Array.FindIndex(icons, static icon => icon.IsActiveSelf);

    [Theory]
    [InlineData(ItemState.NORMAL, AppraisalStatus.REPLICA, true)]
    [InlineData(ItemState.BROKEN, AppraisalStatus.REPLICA, false)]
    [InlineData(ItemState.NORMAL, AppraisalStatus.UNAPPRAISABLE, true)]
    public void Item_card_shows_the_condition_and_hides_the_appraisal_of_broken_items(ItemState state, AppraisalStatus appraisal, bool showsAppraisal)
    {
        var card = Screen.AddItemCard();
        card.hideAppraisalIfDamaged = true;
        card.Fill(CreateItem(state: state, appraisal: appraisal)).Forget();
        Assert.Equal((int)state, FindShownIndex(card.stateIcons));
        Assert.Equal(showsAppraisal, card.appraisalStatusIcons[0].Parent!.IsActiveSelf);
        if (showsAppraisal)
            Assert.Equal((int)appraisal, FindShownIndex(card.appraisalStatusIcons));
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
        GameData.Items.InitializeScavengeItems();
        var item = CreateItem(itemConfigId, appraisal: appraisal);
        var card = Screen.AddLargeItemCard();
        item.isNew = isNew;
        card.Fill(item).Forget();
        Assert.Equal(expectedHunt is not null, card.scavengeNotification!.IsActiveSelf);
        Assert.Equal(expectedHunt is not null, card.txtMapLocation!.Object.Parent!.IsActiveSelf);
        Assert.StartsWith(expectedHunt ?? "", card.txtMapLocation.Content, StringComparison.Ordinal);
        Assert.Equal(expectedAppraisal, card.txtAppraisalStatus!.Content);
    }

    [Fact]
    public void Item_card_shows_the_acquisition_date_in_local_time()
    {
        var originalZone = Environment.GetEnvironmentVariable("TZ");
        try
        {
            LiveIn("America/Los_Angeles");
            var item = CreateItem();
            var card = Screen.AddLargeItemCard();
            item.acquisitionDate = new(2026, 5, 2, 1, 0, 0, DateTimeKind.Utc);
            card.Fill(item).Forget();
            Assert.Equal("5/1/2026", card.txtAcquisitionDate!.Content);
        }
        finally
        {
            LiveIn(originalZone);
        }

        static void LiveIn(string? timeZone)
        {
            Environment.SetEnvironmentVariable("TZ", timeZone);
            TimeZoneInfo.ClearCachedData();
        }
    }

    [Fact]
    public void Item_card_shows_its_price_or_net_worth_as_configured()
    {
        var item = CreateItem();
        var card = Screen.AddItemCard();
        card.Fill(item).Forget();
        Assert.Equal("<sprite=0> 1,234", card.txtPrice!.Content);
        card.Fill(item, useFullPrice: true).Forget();
        Assert.Equal($"<sprite=0> {item.Definition.price:N0}", card.txtPrice.Content);
        var worth = Screen.AddItemCard();
        worth.useNWInsteadOfPrice = true;
        worth.Fill(item).Forget();
        Assert.Equal($"<sprite=5> {item.Definition.networth:N0}", worth.txtPrice!.Content);

        // fills the card with an appraised item, which must show its own net worth
        var rare = CreateItem();
        rare.networth = 4 * item.Definition.networth;
        worth.Fill(rare).Forget();
        Assert.Equal($"<sprite=5> {4 * item.Definition.networth:N0}", worth.txtPrice.Content);
    }

    [Fact]
    public void Item_card_follows_a_language_change_at_once()
    {
        var card = Screen.AddItemCard();
        card.Fill(CreateItem()).Forget();
        StringTables.Language = "de";
        var german = (card.txtName!.Content.StartsWith("Blech", StringComparison.Ordinal), card.txtPrice!.Content);
        StringTables.Language = "en";
        Assert.Equal((true, "<sprite=0> 1.234"), german);
        Assert.Equal("Tin Robot", card.txtName.Content);
        Assert.Equal("<sprite=0> 1,234", card.txtPrice.Content);
    }

    [Fact]
    public void Item_card_shows_only_the_first_filter_that_excludes_the_item()
    {
        var card = Screen.AddItemCard();
        card.Fill(CreateItem(state: ItemState.DIRTY)).Forget();
        card.SetSorterData(new RuntimeSortFilterData().SetFilterRarity(Rarity.COMMON).SetFilterState(ItemState.NORMAL));
        var shown = card.itemFilterComponents.Where(static reason => reason.components[0].IsActiveSelf);
        Assert.Equal(ItemFilter.STATE, Assert.Single(shown).filter);
    }

    [Fact]
    public void Item_reveal_closes_by_itself_and_calls_its_callback_once()
    {
        var calls = 0;
        var view = ItemRevealView.Build(Screen);
        StepWorld();
        view.Fill(CreateItem(), () => calls++);
        view.Open();
        StepWorld(170);
        Assert.Equal(0, calls);
        StepWorld(15);
        view.Close();
        Assert.Equal(1, calls);
    }

    [Theory]
    [InlineData(null, false)]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void Item_details_show_only_unlocked_stories(int? unlockedStories, bool showsStories)
    {
        var view = ItemFullView.Build(Screen);
        var item = CreateItem();
        StepWorld();
        view.FillView(item, catalogSaveData: unlockedStories is { } count ? new CatalogSaveData { numLore = count } : null);
        StepWorld(30);
        Assert.Equal(showsStories, view.itemLoreView.Object.IsActiveSelf);
        if (!showsStories)
            return;

        var tabs = view.itemLoreView.loreTabGroup;
        Assert.Equal([Tab.TabState.SELECTED, Tab.TabState.LOCKED], tabs.tabs.Select(static tab => tab.tabState));
        tabs.tabs[1].OnClick();
        Assert.Equal(item.Definition.GetLore(1), view.itemLoreView.loreText.Content);
    }

    [Theory]
    [InlineData("top_hat", false)]
    [InlineData("tin_robot", true)]
    public void The_hint_at_a_locked_story_mentions_an_appraisal_if_one_is_needed(string itemConfigId, bool needsAppraisal)
    {
        var view = ItemFullView.Build(Screen);
        StepWorld();
        view.FillView(CreateItem(itemConfigId), catalogSaveData: new() { numLore = 1 });
        StepWorld(30);
        view.itemLoreView.loreTabGroup.tabs[1].OnClick();
        Assert.Equal(needsAppraisal, view.Object.GetInBranch<PopupChoice>()!.txtMessage.Content.Contains("appraised", StringComparison.Ordinal));
    }

    [Fact]
    public void Item_card_shows_how_long_each_workshop_needs_for_the_item()
    {
        var cell = ItemCell.Create(ItemListFactory.CellTemplate, Screen);
        cell.SetItem(CreateItem()).Forget();
        var texts = new[] { WorkshopItemInfoTemplates.AppraisalInfoTemplate, WorkshopItemInfoTemplates.RepairInfoTemplate,
            ItemInfoViewPawnShop.HeldCardTemplate, WorkshopItemInfoTemplates.ItemDismantlingInfoTemplate }
            .Select(template =>
            {
                var view = template.Take(Screen);
                view.SetItemInfo(cell);
                view.SetActiveItemInfoView(true);
                return view.text!.Content;
            });
        Assert.All(texts, static text => Assert.Matches(@"\d", text));
    }
}
