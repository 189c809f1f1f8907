using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using Tests.Game.City;
using Vantor.Analytics;

namespace Tests.Game.Analytics;

/// <summary>Tests which analytics events follow from the events of the game, and which data they contain.</summary>
public sealed class AnalyticsEventTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Creates a value of any type for the data of a game event. The fields of objects are filled in the same way, down to a limited depth.</summary>
    object? CreateValue(Type type, string name = "", int depth = 0)
    {
        var valueType = Nullable.GetUnderlyingType(type) ?? type;
        if (CreateSimpleValue(valueType, name) is { } simpleValue)
            return simpleValue;
        if (CreateCollection(valueType, name, depth) is { } collection)
            return collection;

        // types that can't be created get no value, and neither do objects that are nested too deeply
        const int maxDepth = 5;
        var canBeCreated = !valueType.IsAbstract && !valueType.IsSubclassOf(typeof(Delegate));
        return canBeCreated && depth <= maxDepth ? CreateObject(valueType, depth) : null;
    }

    /// <summary>Returns a text, time, number or certain object of the game. Returns null for all other types.</summary>
    /// <param name="name">The name of the field or parameter that gets the value. A text depends on it.</param>
    object? CreateSimpleValue(Type type, string name)
    {
        var item = Player.playerInventory.itemsData[0];
        if (type == typeof(string))
            return CreateText(name, itemId: item.itemConfigId);

        if (type == typeof(RuntimeItemData))
            return item;
        if (type == typeof(GameplayUnitModel))
            return new ClassicAuctionUnitModel([item], new AsyncItemViewList(Task.FromResult<List<ItemView>>([])), unitIndex: 0);
        if (type == typeof(SettingsAuctionData))
            return new SettingsAuctionData { id = "x", gameplayType = GameplayType.GUESS_THE_PRICE };

        if (type == typeof(DateTime))
            return GameTimeController.GetServerCurrentTime();
        if (type == typeof(TimeSpan))
            return TimeSpan.FromSeconds(90.5);

        // the second value of an enumeration, because the first one often means "none"
        if (type.IsEnum)
            return Enum.GetValues(type).GetValue(Math.Min(1, Enum.GetValues(type).Length - 1));

        // a fraction shows whether the number is written in the same way in all languages
        if (type == typeof(float) || type == typeof(double) || type == typeof(decimal))
            return Convert.ChangeType(0.5, type, CultureInfo.InvariantCulture);
        return type.IsPrimitive ? Convert.ChangeType(1, type, CultureInfo.InvariantCulture) : null;
    }

    /// <summary>Returns a text that suits the name of its field: the ID of an item or a product, or otherwise any text.</summary>
    static string CreateText(string name, string itemId)
    {
        if (name.Contains("item", StringComparison.OrdinalIgnoreCase))
            return itemId;
        return name == "productID" ? "starter_bundle" : "x";
    }

    /// <summary>Returns an array or a list with one element, or an empty dictionary. Returns null for all other types.</summary>
    object? CreateCollection(Type type, string name, int depth)
    {
        if (type.IsArray)
        {
            var elementType = type.GetElementType()!;
            var array = Array.CreateInstance(elementType, 1);
            array.SetValue(CreateValue(elementType, name, depth + 1), index: 0);
            return array;
        }

        if (type.IsGenericType && type.GetGenericArguments() is [var listElementType])
        {
            // the type can also be an interface of lists, such as IEnumerable
            var listType = typeof(List<>).MakeGenericType(listElementType);
            if (type.IsAssignableFrom(listType))
            {
                var list = (IList)Activator.CreateInstance(listType)!;
                list.Add(CreateValue(listElementType, name, depth + 1));
                return list;
            }
        }

        return type.IsAssignableTo(typeof(IDictionary)) ? Activator.CreateInstance(type) : null;
    }

    /// <summary>Creates an object by its constructor with the most parameters. If this has none, fills the public fields instead.</summary>
    object CreateObject(Type type, int depth)
    {
        var constructors = type.GetConstructors().Where(constructor => !IsCopyConstructor(constructor));
        var longestConstructor = constructors.OrderBy(static constructor => constructor.GetParameters().Length).LastOrDefault();
        var parameters = longestConstructor?.GetParameters() ?? [];
        if (parameters.Length > 0)
            return longestConstructor!.Invoke([.. parameters.Select(parameter => CreateValue(parameter.ParameterType, parameter.Name!, depth + 1))]);

        // a structure may have no constructor at all
        var newObject = longestConstructor?.Invoke([]) ?? RuntimeHelpers.GetUninitializedObject(type);
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(static field => !field.IsInitOnly))
            field.SetValue(newObject, CreateValue(field.FieldType, field.Name, depth + 1));
        return newObject;

        // each record has a constructor that copies another record of the same type
        bool IsCopyConstructor(ConstructorInfo constructor) => constructor.GetParameters() is [var onlyParameter] && onlyParameter.ParameterType == type;
    }

    /// <summary>
    /// Each line begins with the name of a game event. After the colon are the analytics events that follow from it, with the names of their data in brackets.
    /// </summary>
    const string expectedAnalytics = """
        OnAddNewDailyTasks: task_available(eventtime type task_id task_type goal parameters DAILY_TASK_POINTS SC)
        OnAddNewTask: task_available(eventtime type task_id task_type goal parameters x)
        OnAssembleCompletedItemCollect: mounting_finished(eventtime building_level slots_available item_id used_hurry_up item_sold vl_item_sold)
        OnAssembleFrameSold: mounting_finished(eventtime building_level slots_available item_id used_hurry_up item_sold vl_item_sold)
        OnAssemblyFrameAdded: mounting_started(eventtime building_level slots_available item_id time_to_complete item_used_id_1 item_amount_id_1)
        OnBigTaskAdvanceOrder: task_available(eventtime type task_id task_type goal parameters)
        OnBigTaskCompleted: task_completed(eventtime type task_id task_type goal parameters)
        OnBoughtIAP: iap_bought_starterpack()
        OnBuyScout: collector_scout(eventtime scout_type sub_type items_left location)
        OnCatalogExit: catalog_visited(eventtime clicks_on_items)
        OnCityVisitFinished: city_visited(eventtime id_city time_spent_on_city came_from)
        OnCleaningItemAdded: cleaning_started(eventtime building_level slots_available item_id SC_spent time_to_complete)
        OnCleaningItemCollect: cleaning_finished(eventtime building_level slots_available item_id used_hurry_up)
        OnCollectionCompleted: collection_completed(eventtime collection_id FREE is_seasonal times_completed)
        OnCollectionItemAdded: collection_item_placed(eventtime slots_available collection_id item_id is_seasonal)
        OnCollectionRevealed: collector_collection_revealed(eventtime collection_id type price)
        OnCollectionScoutBought: collector_tip_used(eventtime collection_id type price)
        OnCollegeItemAdded: research_started(eventtime building_level slots_available item_id time_to_complete)
        OnCollegeItemCollect: research_finished(eventtime building_level slots_available result used_rerolls item_id used_hurry_up)
        OnCompleteBuilding: building_unlocked(eventtime building_id building_type level materials_used SC_spent HC_spent time_to_complete ads_hurry hc_hurry hc_hurry_price)
        OnCompleteDailyTask: task_completed(eventtime type task_id task_type goal parameters DAILY_TASK_POINTS SC)
        OnCompleteTask: task_completed(eventtime type task_id task_type goal parameters time_to_complete x)
        OnCompletedTutorialStep: tutorial_step(tutorial_name step_name step_number global_number onboarding_version optional)
        OnDismantleItemAdded: dismantle_started(eventtime building_level slots_available item_dismantled time_to_complete)
        OnFleaMarketCompleteOffer: fleamarket_trade(eventtime building_level tools_used bricks_used sc_used hc_used items_used status)
        OnGMNegotiationCompleted: GM_Offer_Accepted(eventtime type id_item price id_offer)
        OnGMOfferCreated: GM_Offer_Created(eventtime type item_id price tax offer_time id_offer)
        OnGalleryFinished: gallery_visited(eventtime clicked_on_edit_pin number_of_galleries_visited likes_given items_placed time_spent_on_gallery id_rooms networth_viewed by_city_visit)
        OnGameConfigsRetrieved: kd_remote_applied(kd_user_segment)
        OnGameReview: game_review(eventtime)
        OnGameplayResultsFinished: auction_finished(eventtime auction_id auction_type qtd_storages storage_value won_auction profit XP_earned session_seconds items_inspected collection_items_spawned storages_won kicks_used calcs_used sc_offers_used wallets_used experts_used minus_two_used swaps_used retries_used postures is_kicked_out kick_retried) + guess_the_price_finished(eventtime guess_the_price_id wrong_guesses correct_guesses skipped_guesses won_bonus_item reward_amount)
        OnGameplayStarted: auction_started(eventtime auction_id auction_type qtd_storages energy_spent sc_spent hc_spent storage_value) + guess_the_price_started(eventtime guess_the_price_id energy_spent sc_spent hc_spent)
        OnHaulChoiceFinished: haul_items_collected(eventtime building_level slots_available SC_earned car_selected car_level haul_slots profit_option_chosen items_taken collection_items_taken)
        OnLeagueCollectReward: league_ended(eventtime division position status score item_id1)
        OnMissionCollected: mission_completed(eventtime chapter_id mission_id time_to_complete reward_id_1 reward_amount_1)
        OnMissionStarted: mission_available(eventtime chapter_id mission_id reward_id_1 reward_amount_1)
        OnNewSessionID: kd_session_start(kd_session_id kd_user_segment kd_request_succeeded)
        OnPawnshopItemAdded: pawnshop_item_placed(eventtime building_level item_id sc_value time_to_complete)
        OnPawnshopItemSold: pawnshop_item_sold(eventtime building_level item_id sc_value sc_earned used_hurry_up)
        OnRankingFinished: ranking_visited(eventtime clicked_on_change_name)
        OnRegisteredLeague: joined_league(eventtime division boost)
        OnRepairBuilding: building_unlocked(eventtime building_id building_type level materials_used SC_spent HC_spent time_to_complete ads_hurry hc_hurry hc_hurry_price)
        OnRepairItemAdded: repair_started(eventtime building_level slots_available item_id price_option_chosen chance_of_sucess time_to_complete)
        OnRepairItemCollect: repair_finished(eventtime building_level slots_available item_id sucessful_repair used_hurry_up recovered_item recovery_price)
        OnSessionStateChanged: kd_game_resume()
        OnShowAdEnd: ads_closed_event(tadtype tadlocation kd_sequential_number)
        OnShowAdStart: ads_opened_event(tadtype tadlocation kd_sequential_number)
        OnSkinBought: skin_purchased(eventtime type_skin sub_type_skin skin_id)
        OnSquareStatueCollect: square_collected(eventtime player_id time_to_collect)
        OnSquareStatuePlacedOrRemoved: statue_placed_removed(eventtime square_name statue_name statue_level statue_added square_was_empty)
        OnTradeStarted: collector_trade(eventtime received_item_id received_item_collection_id exchanged_item_id exchanged_item_collection_id)
        OnUnlockSeasonPassMilestones: season_pass_tier_index(eventtime season_pass_id tier_index tier_unlocked season_pass_day)
        OnUpgradeBuilding: building_unlocked(eventtime building_id building_type level materials_used SC_spent HC_spent time_to_complete ads_hurry hc_hurry hc_hurry_price)
        OnUserAssignedToGroups: kd_user_group_assigned(kd_user_group)
        TriggerLevelUpFeedback: level_up(level eventtime) + level_up_number_1()
        """;

    /// <summary>Sends every game event in <see cref="expectedAnalytics"/>, and returns the result of <see cref="SendEvent"/> for each.</summary>
    List<(string Line, string Values)> SendAllEvents(string language)
    {
        CultureInfo.CurrentCulture = new CultureInfo(language);
        var reporters = ImplementationFinder.CreateAll<AnalyticsReporter>();
        Array.ForEach(reporters, static reporter => reporter.StartReporting());

        var results = new List<(string, string)>();
        var eventNames = expectedAnalytics.Split('\n').Select(static line => line[..line.IndexOf(':')]);
        foreach (var eventName in eventNames)
            results.Add(SendEvent(eventName));

        Array.ForEach(reporters, static reporter => reporter.StopReporting());
        return results;
    }

    /// <summary>Sends a game event with invented data. The analytics react to it at once.</summary>
    /// <returns>A line such as "OnRankingFinished: ranking_visited(eventtime clicked_on_change_name)", and the values in the analytics events that have
    /// followed.</returns>
    (string Line, string Values) SendEvent(string eventName)
    {
        sentAnalytics.Clear();

        // the analytics about the results of an auction describe the selected auction
        SelectAuctionFor(eventName);
        EventManager.Instance.DispatchEvent((GameEvent)CreateValue(eventTypes[eventName])!);

        var analyticsEvents = string.Join(" + ", sentAnalytics.Select(DescribeKeys));
        var parameters = sentAnalytics.SelectMany(static record => record.eventData ?? []);
        var values = string.Join(' ', parameters.Select(static parameter => parameter.Value));
        return ($"{eventName}: {analyticsEvents}", values);
    }

    /// <summary>Selects an auction to which the event belongs. The price quiz has an event of its own for its results.</summary>
    static void SelectAuctionFor(string eventName)
    {
        var isEventOfPriceQuiz = eventName == "OnGameplayResultsFinished";
        var auctionType = isEventOfPriceQuiz ? GameplayType.GUESS_THE_PRICE : GameplayType.CLASSIC;
        GameData.Gameplay.selectedAuction = new() { id = "x", gameplayType = auctionType };
    }

    /// <summary>Returns an analytics event as in <see cref="expectedAnalytics"/>: its name, and the names of its data in brackets.</summary>
    static string DescribeKeys(AnalyticsData record)
    {
        var keys = (record.eventData ?? []).Select(static parameter => parameter.Key);
        return $"{record.eventName}({string.Join(' ', keys)})";
    }

    /// <summary>The analytics events that have followed from the last game event.</summary>
    readonly List<AnalyticsData> sentAnalytics = [];

    static readonly Dictionary<string, Type> eventTypes = AppDomain.CurrentDomain.GetAssemblies()
        .Where(static assembly => !assembly.IsDynamic).SelectMany(static assembly => assembly.GetTypes())
        .Where(static type => type.IsSubclassOf(typeof(GameEvent))).GroupBy(static type => type.Name)
        .ToDictionary(static same => same.Key, static same => same.First());

    [Fact]
    public void Game_events_produce_the_expected_analytics_in_every_language()
    {
        StartInCity();

        // some analytics events contain data of the selected building
        GameData.SelectedBuilding.SetSelectedSaveBuilding(Player.playerCity.buildingsData[0]);

        // removes the listeners of the game, because it must not react to the invented events of this test
        EventManager.Instance.RemoveAll();
        EventManager.Instance.AddListener<TriggerAnalytics>(command => sentAnalytics.Add(command.analyticsData));
        EventManager.Instance.AddListener<TriggerIAPAnalytics>(static _ => { }); // without any listener, this event would cause a warning

        var englishResults = SendAllEvents("en");
        Assert.Equal(expectedAnalytics, string.Join('\n', englishResults.Select(static result => result.Line)));

        // the analytics must write numbers in the same way in every language
        var germanResults = SendAllEvents("de");
        Assert.Equal(englishResults, germanResults);
    }
}
