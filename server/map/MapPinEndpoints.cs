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
        if (playerEvent is AuctionFinishedEvent finishedAuction)
        {
            UpdatePinGoal(player, finishedAuction);
            AuctionInvitations.CountStorageUnitsTowardsInvitation(player, finishedAuction.UnitsWon, settings, now);
        }
    }

    /// <summary>Counts a finished auction towards the goal of the map pin through which the player has entered it.</summary>
    void UpdatePinGoal(Player player, AuctionFinishedEvent finishedAuction)
    {
        var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(finishedAuction.PinId);
        if (pin?.levelGoal is null || !pin.HasAuction(finishedAuction.AuctionId))
            return;

        var state = player.GetOrAddPinState(pin.id);
        if (state.hasCompletedGoals)
            return;

        var target = pin.levelGoal.GetIntValue();
        var missingProgress = Math.Max(0, target - state.progress);
        state.progress += Math.Min(CalculateGoalProgress(pin.levelGoal, finishedAuction), missingProgress);
        state.hasCompletedGoals = state.progress >= target;
    }

    /// <summary>Returns how much an auction adds to the progress of a map pin's goal.</summary>
    static int CalculateGoalProgress(RequirementData goal, AuctionFinishedEvent finishedAuction) => goal.requirementSubType switch
    {
        RequirementsType.GOAL_PLAY_X_TIMES => 1,
        RequirementsType.GOAL_ACCUMULATE_X_SC_HERE => Math.Max(0, finishedAuction.Profit),
        RequirementsType.GOAL_WIN_X_UNITS => finishedAuction.UnitsWon,
        RequirementsType.GOAL_OBTAIN_X_ITEMS => finishedAuction.WonItems.Count,
        _ => 0,
    };

    /// <summary>Gives the reward of a scavenger hunt: the player must have found certain items at the pin. An ad doubles the reward.</summary>
    ResponsePostCollectScavenge CollectScavengeReward(Player player, CollectScavengeHuntRewardRequest request, DateTime now)
    {
        var pin = GetPin(request.pinConfigId);
        var hunt = pin.scavengeHunt;
        ApiException.ThrowUnless(hunt is not null && GetHuntedItems(hunt).Count > 0, "There is nothing to hunt for at this pin");

        var state = player.GetOrAddPinState(pin.id);
        if (!state.hasCollectedScavenge)
        {
            var hasFoundAll = GetHuntedItems(hunt).TrueForAll(item => player.DiscoveredItemCatalog.kinds.ContainsKey(item.itemConfigId));
            ApiException.ThrowUnless(hasFoundAll, "Some finds of the hunt are still missing");

            // after an ad, gives the reward twice
            if (request.watchedAd)
            {
                player.PayWithAd(AdLocationIds.ScavengeReward, settings, now);
                player.GiveRewards(hunt.rewards, settings, now);
            }

            player.GiveRewards(hunt.rewards, settings, now);
            state.hasCollectedScavenge = true;
        }

        return new() { playerPinData = state };
    }

    /// <summary>Returns the items that the player must find for a scavenger hunt. They are in the item pool with the same id.</summary>
    List<SettingsItemProbabilityData> GetHuntedItems(ScavengeHuntData hunt) =>
        settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(hunt.id)?.items ?? [];

    /// <summary>Sells the access to a map pin. The player must be able to enter one of its auctions.</summary>
    ResponsePostPurchaseMapPin BuyPin(Player player, BuyMapPinAccessRequest request, DateTime now)
    {
        var pin = GetPin(request.pinConfigId);
        var state = player.GetOrAddPinState(pin.id);
        if (!state.isBought)
        {
            ApiException.ThrowUnless(player.MeetsRequirementsOfAnyAuction(pin, settings, now), "The pin's requirements come first");
            if (pin.unlockCost?.price > 0)
                player.PayCosts([pin.unlockCost]);
            state.isBought = true;
        }

        return new() { playerPinData = state };
    }

    GameplayPinData GetPin(string id)
    {
        var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(id);
        if (pin is null || !pin.enableOnMap)
            throw ApiException.NotFound("There is no such pin");
        return pin;
    }
}
