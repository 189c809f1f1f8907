namespace Vantor;

/// <summary>The map to look at without a server, as players of three levels see it, and each kind of panel: <c>./play --page map_40</c>.</summary>
static class MapSamples
{
    /// <summary>A page for each kind of panel, and the pin that shows it.</summary>
    static readonly (string Name, string Pin, int Level)[] panels =
    [
        ("trail", "Auction_Core_1", 1), ("closed", "Auction_Core_2", 1), ("unlock", "Auction_Core_5", 9), ("collection", "Collection_garage_band", 12), ("big_five", "BigFive_lost_temple", 14),
        ("great_collection", "Invite_lost_temple", 14), ("all_big_fives", "AllBigFives", 24), ("all_big_fives_closed", "AllBigFives", 14), ("all_collections", "AllCollections", 24), ("guess", "Guess_1", 9), ("hidden", "Hidden_1", 9),
        ("season", "Season_winter", 9), ("category", "Category_toys", 9), ("special", "Special_lost_luggage", 9), ("barn_find", "BarnFind_1", 9),
    ];

    public static void Register(World world)
    {
        foreach (var level in (ReadOnlySpan<int>)[1, 9, 40])
            SamplePage.Register(world, $"map_{level}", player => Travel(player, level), static () => HelperCore.GoToGameplayPin(null, null));
        foreach (var (name, pin, level) in panels)
            SamplePage.Register(world, $"map_{name}", player => Travel(player, level), () => HelperCore.GoToGameplayPin(null, pin, immediate: true, enterPin: true));
        SamplePage.Register(world, "map_widgets", static player => Travel(player, 9), ShowWidgets);
        SamplePage.Register(world, "map_letter", static player => Travel(player, 14), static () => Send(new TriggerChangePage(MapPages.Invitation)));
        SamplePage.Register(world, "map_special_open", static player => Travel(player, 12), static () => World.Current.Scenes.FindAll<SpecialAuctionIcon>()[0].OpenInfo());
    }

    /// <summary>The small parts that pages can be made of.</summary>
    static void ShowWidgets()
    {
        using var _ = World.Current.Build();
        Canvas.Create("widgets", 90).Object.Panel("Auctions", static body =>
        {
            body.Row(static row =>
            {
                foreach (var difficult in (ReadOnlySpan<Difficult>)[Difficult.EASY, Difficult.MEDIUM, Difficult.HARD])
                    UIDifficult.Build(row, 120).Fill(difficult);
            }, Theme.Far, name: "difficulties").Centred();
            GameplayFillBarInfo.Build(body).Fill(0.4f, "2/5", enabled: true);
            GameplayFillBarInfo.Build(body).Fill(0.4f, "2/5", enabled: false);
            RequirementAuctionView.Build(body).Fill(new() { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "12" });
            RequirementAuctionView.Build(body).Fill(new() { requirementType = EnumType.CURRENCY, requirementSubType = RequirementsType.SC, value = "4500" });
        });
    }

    /// <summary>Lets the player have done what a level asks for.</summary>
    static void Travel(PlayerData player, int level)
    {
        player.playerStatus.level = level;
        player.playerWallet.energy = 40;
        var now = GameTimeController.GetServerCurrentTime();
        foreach (var pin in Containers.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData)
            if (pin.progressionPinNumber > 0 && pin.auctionsData[0].auction!.GetLevel() < level)
                player.mapPinsData.AddMapPinStateData(new() { pinId = pin.id, hasCompletedGoals = true, isBought = true, progress = pin.levelGoal!.GetIntValue() });
        if (level < 12)
            return;
        player.playerGameplayData.SetAuctionInvite(new() { pinConfigId = "Invite_lost_temple", endDateTime = now.AddHours(11) }, showInvite: false);
        Containers.Get<RuntimeCatalogScriptable>().Data.FillRuntimeData([.. Containers.Get<DatabaseItemsScriptable>().items.Where(static (_, index) => index % 3 != 1)
            .Select(item => new CatalogSaveData { itemConfigId = item.Data.id, addedDate = now })], [], Containers.Get<DatabaseItemsScriptable>());
        var collections = Containers.Get<SettingsCollectionsScriptable>().Data.collections;
        Containers.Get<RuntimeCollectionsScriptable>().PlayerData.FillBuildingRuntimeData("", collections.Select((collection, index) => new CollectionSaveData
        {
            collectionId = collection.collectionId,
            timesCompleted = index % 4 == 1 ? 1 : 0,
            placedItemsSlot = [.. Enumerable.Range(1, index % 5)],
        }), null);
    }
}
