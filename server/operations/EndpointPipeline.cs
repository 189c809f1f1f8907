namespace Vantor.Server;

/// <summary>Creates the request handlers of all features, and runs the players' operations. The handler classes are found by reflection.</summary>
public static class EndpointPipeline
{
    public static FeatureEndpoints[] CreateEndpoints(Settings settings, bool hasStaff = false) =>
    [
        .. Kinds.FindTypes<FeatureEndpoints>().Where(type => hasStaff || type != typeof(StaffEndpoints))
            .Select(type => (FeatureEndpoints)(type.GetConstructor([typeof(Settings)]) is { } make ? make.Invoke([settings])
                : Activator.CreateInstance(type)!)),
    ];

    /// <summary>Runs an operation, and calls the handlers of all features before and after it.</summary>
    public static object Run(this IReadOnlyList<FeatureEndpoints> families, Player player, DateTime now, Func<object> operation)
    {
        var opened = player.OpenedBoxes.Count;
        foreach (var family in families)
            family.BeforeOperation(player, now);
        PlayerInventoryData? storage = null;
        if (player.OpenedBoxes.Count > opened)
        {
            var boxes = player.OpenedBoxes[opened..];
            player.Get<UnseenBoxesRecord>().boxes.AddRange(boxes);
            player.OpenedBoxes.RemoveRange(opened, boxes.Count);
            storage = player.Inventory;
            storage.unseenItems = boxes.SelectMany(static box => box.rewards)
                .Where(static reward => reward.rewardType == EnumType.ITEM).Sum(static reward => reward.value);
        }
        var answer = operation();
        storage?.unseenItems = 0;
        Tell();
        foreach (var family in families)
            family.AfterOperation(player, now);
        Tell();
        return answer;

        // lets all features handle the events, including new ones that are reported meanwhile
        void Tell()
        {
            while (player.TakeEvents() is { Length: > 0 } events)
                foreach (var playerEvent in events)
                    foreach (var family in families)
                        family.HandleEvent(player, playerEvent, now);
        }
    }
}
