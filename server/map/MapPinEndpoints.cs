namespace Vantor.Server;

/// <summary>Handles requests for map pins: collecting the reward of a scavenger hunt, and buying a pin. Also counts finished auctions towards the goals of
/// pins.</summary>
public sealed class MapPinEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public MapPinEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<CollectScavengeHuntRewardRequest>(EndpointType.PostCollectScavenge, CollectScavengeReward);
        MapPost<BuyMapPinAccessRequest>(EndpointType.PostPurchaseMapPin, BuyPin);
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        if (playerEvent is not AuctionFinishedEvent finished)
            return;
        UpdatePinGoal(player, finished);
        AuctionInvitations.CountStorageUnitsTowardsInvitation(player, finished.UnitsWon, settings, now);
    }

    void UpdatePinGoal(Player player, AuctionFinishedEvent finished)
    {
        if (settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(finished.PinId) is not { levelGoal: { } goal } pin
            || !pin.HasAuction(finished.AuctionId))
            return;

        var state = player.GetOrAddPinState(pin.id);
        if (state.hasCompletedGoals)
            return;

        var gain = goal.requirementSubType switch
        {
            RequirementsType.GOAL_PLAY_X_TIMES => 1,
            RequirementsType.GOAL_ACCUMULATE_X_SC_HERE => Math.Max(0, finished.Profit),
            RequirementsType.GOAL_WIN_X_UNITS => finished.UnitsWon,
            RequirementsType.GOAL_OBTAIN_X_ITEMS => finished.WonItems.Count,
            _ => 0,
        };
        var target = goal.GetIntValue();
        state.progress += Math.Min(gain, Math.Max(0, target - state.progress));
        state.hasCompletedGoals = state.progress >= target;
    }

    ResponsePostCollectScavenge CollectScavengeReward(Player player, CollectScavengeHuntRewardRequest request, DateTime now)
    {
        var pin = GetPin(request.pinConfigId);
        var hunt = pin.scavengeHunt;
        var pool = hunt is null ? null : settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(hunt.id);
        ApiException.ThrowUnless(pool is { items.Count: > 0 }, "There is nothing to hunt for at this pin");
        var state = player.GetOrAddPinState(pin.id);
        if (!state.hasCollectedScavenge)
        {
            ApiException.ThrowUnless(pool!.items.TrueForAll(item => player.DiscoveredItemCatalog.kinds.ContainsKey(item.itemConfigId)),
                "Some finds of the hunt are still missing");
            if (request.watchedAd)
            {
                player.PayWithAd(AdLocationIds.ScavengeReward, settings, now);
                player.GiveRewards(hunt!.rewards, settings, now);
            }

            player.GiveRewards(hunt!.rewards, settings, now);
            state.hasCollectedScavenge = true;
        }

        return new() { playerPinData = state };
    }

    ResponsePostPurchaseMapPin BuyPin(Player player, BuyMapPinAccessRequest request, DateTime now)
    {
        var pin = GetPin(request.pinConfigId);
        var state = player.GetOrAddPinState(pin.id);
        if (!state.isBought)
        {
            var playerData = player.ReadMainRecords(now);
            var progress = new PlayerProgress(player, settings);
            ApiException.ThrowUnless(pin.auctionsData
                .Exists(offer => settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(offer.auctionId)?.IsPlayable(playerData, progress, now) == true),
                "The pin's requirements come first");
            if (pin.unlockCost is { price: > 0 } price)
                player.PayCosts([price]);
            state.isBought = true;
        }

        return new() { playerPinData = state };
    }

    GameplayPinData GetPin(string id) =>
        settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(id) is { enableOnMap: true } pin ? pin
        : throw ApiException.NotFound("There is no such pin");
}
