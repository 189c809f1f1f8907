namespace Vantor.Server;

/// <summary>Creates the request handlers of all features, and runs them for each request from a player. The handler classes are found by reflection.</summary>
public static class EndpointPipeline
{
    public static FeatureEndpoints[] CreateEndpoints(Settings settings, bool includeStaffEndpoints = false)
    {
        var types = ImplementationFinder.FindImplementations<FeatureEndpoints>()
            .Where(type => includeStaffEndpoints || type != typeof(StaffEndpoints));
        return [.. types.Select(type => CreateInstance(type, settings))];
    }

    /// <summary>Calls the constructor that takes the settings, or the one without parameters if the class doesn't need them.</summary>
    static FeatureEndpoints CreateInstance(Type type, Settings settings)
    {
        var constructorWithSettings = type.GetConstructor([typeof(Settings)]);
        if (constructorWithSettings is not null)
            return (FeatureEndpoints)constructorWithSettings.Invoke([settings]);

        return (FeatureEndpoints)Activator.CreateInstance(type)!;
    }

    /// <summary>Runs an operation, and calls the handlers of all features before and after it.</summary>
    public static object RunOperationWithFeatureUpdates(this IReadOnlyList<FeatureEndpoints> features, Player player, DateTime now, Func<object> operation)
    {
        var boxCountBefore = player.OpenedMysteryBoxes.Count;
        foreach (var feature in features)
            feature.UpdateBeforeEachRequest(player, now);

        // some features open mystery boxes by themselves, for example at the end of a day
        var automaticBoxes = MoveToUnseenBoxes(player, firstIndex: boxCountBefore);
        var response = RunWithSpaceForUnseenItems(player, unseenItemCount: CountItems(automaticBoxes), operation);

        HandleReportedEvents(features, player, now);
        foreach (var feature in features)
            feature.UpdateAfterEachRequest(player, now);
        HandleReportedEvents(features, player, now);
        return response;
    }

    /// <summary>Runs an operation. Until it ends, items that the player hasn't seen yet take up no space in the storage.</summary>
    static object RunWithSpaceForUnseenItems(Player player, int unseenItemCount, Func<object> operation)
    {
        // the number of unseen items isn't saved, so the inventory doesn't count as changed
        var inventory = player.GetReadOnly<PlayerInventoryData>();
        inventory.unseenItems = unseenItemCount;
        var response = operation();
        inventory.unseenItems = 0;
        return response;
    }

    /// <summary>Lets all features handle the reported events, and the further events that the features report meanwhile.</summary>
    static void HandleReportedEvents(IReadOnlyList<FeatureEndpoints> features, Player player, DateTime now)
    {
        var events = player.TakeReportedEvents();
        while (events.Length > 0)
        {
            foreach (var playerEvent in events)
                foreach (var feature in features)
                    feature.HandleEvent(player, playerEvent, now);
            events = player.TakeReportedEvents();
        }
    }

    /// <summary>Removes boxes that were opened automatically from the current response, and returns them. They are saved, and the client gets them when it next
    /// loads the player's complete state.</summary>
    /// <param name="firstIndex">The index of the first of these boxes in <see cref="Player.OpenedMysteryBoxes"/>. They are removed from there.</param>
    static List<MysteryBoxData> MoveToUnseenBoxes(Player player, int firstIndex)
    {
        var automaticBoxes = player.OpenedMysteryBoxes[firstIndex..];
        if (automaticBoxes.Count == 0)
            return [];

        player.OpenedMysteryBoxes.RemoveRange(firstIndex, automaticBoxes.Count);
        player.Get<UnseenMysteryBoxesRecord>().boxes.AddRange(automaticBoxes);
        return automaticBoxes;
    }

    static int CountItems(List<MysteryBoxData> boxes) => boxes
        .SelectMany(static box => box.rewards)
        .Where(static reward => reward.rewardType == EnumType.ITEM)
        .Sum(static reward => reward.value);
}
