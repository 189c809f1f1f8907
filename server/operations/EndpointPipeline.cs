namespace Vantor.Server;

/// <summary>Creates the request handlers of all features, and runs them for each request from a player. The handler classes are found by reflection.</summary>
public static class EndpointPipeline
{
    public static FeatureEndpoints[] CreateEndpoints(Settings settings, bool includeStaffEndpoints = false) =>
    [
        .. ImplementationFinder.FindImplementations<FeatureEndpoints>().Where(type => includeStaffEndpoints || type != typeof(StaffEndpoints))
            .Select(type => (FeatureEndpoints)(type.GetConstructor([typeof(Settings)]) is { } make ? make.Invoke([settings])
                : Activator.CreateInstance(type)!)),
    ];

    /// <summary>Runs an operation, and calls the handlers of all features before and after it.</summary>
    public static object RunOperationWithFeatureUpdates(this IReadOnlyList<FeatureEndpoints> features, Player player, DateTime now, Func<object> operation)
    {
        var openedBefore = player.OpenedMysteryBoxes.Count;
        foreach (var feature in features)
            feature.UpdateBeforeEachRequest(player, now);
        PlayerInventoryData? storage = null;
        if (player.OpenedMysteryBoxes.Count > openedBefore)
        {
            var boxes = player.OpenedMysteryBoxes[openedBefore..];
            player.Get<UnseenMysteryBoxesRecord>().boxes.AddRange(boxes);
            player.OpenedMysteryBoxes.RemoveRange(openedBefore, boxes.Count);
            storage = player.Inventory;
            storage.unseenItems = boxes.SelectMany(static box => box.rewards)
                .Where(static reward => reward.rewardType == EnumType.ITEM).Sum(static reward => reward.value);
        }

        var response = operation();
        storage?.unseenItems = 0;
        HandleEvents();
        foreach (var feature in features)
            feature.UpdateAfterEachRequest(player, now);
        HandleEvents();
        return response;

        // lets all features handle the reported events, and the further events that the features report meanwhile
        void HandleEvents()
        {
            while (player.TakeReportedEvents() is { Length: > 0 } events)
                foreach (var playerEvent in events)
                    foreach (var feature in features)
                        feature.HandleEvent(player, playerEvent, now);
        }
    }
}
