namespace Vantor.Server;

/// <summary>Handles requests under "season-pass/": the rewards for season levels and relics. Repeated requests, and those after the season's end, change
/// nothing; the rewards are kept for later.</summary>
public sealed class SeasonFamily : Family
{
    readonly Settings settings;

    public SeasonFamily(Settings settings)
    {
        this.settings = settings;
        Get(EndpointType.GetSeasonPass, (player, now) =>
        {
            player.OwnSeasonPass(settings, now);
            return new SeasonPassResponse { changedAuctionData = [.. player.FindSeasonEntries(settings)] };
        });
        Post<CollectSeasonMilestoneRequest>(EndpointType.PostCollectMilestoneSeasonPass, Collect);
        Post<CollectRelicPointsRequest>(EndpointType.PostCollectRelicPointsSeasonPass, CollectRelic);
        Post<CollectOldSeasonRequest>(EndpointType.PostSeasonPassCollectOldSeason, (player, request, now) =>
        {
            if (player.Get<PlayerSeasonPassData>().oldSeason?.id == request.seasonId)
                player.PayOldSeason(settings, now);
            return new SeasonPassResponse();
        });
    }

    /// <summary>Starts the season pass as soon as the player's level unlocks it.</summary>
    public override void End(Player player, DateTime now)
    {
        if (!player.Look<PlayerSeasonPassData>().HasSeason && player.Status.level >= Seasons.unlockLevel)
            player.OwnSeasonPass(settings, now);
    }

    public override void Hear(Player player, Fact playerEvent, DateTime now)
    {
        if (playerEvent is AuctionFinished { Hauled: { Count: > 0 } finds })
            player.CountLateRelics(finds, settings, now);
    }

    SettingsSeasonPassData Seasons => settings.Get<SettingsSeasonPassScriptable>().Data;

    SeasonPassResponse Collect(Player player, CollectSeasonMilestoneRequest request, DateTime now)
    {
        var pass = player.OwnSeasonPass(settings, now);
        if (pass.id != request.seasonId || Seasons.GetSeasonPassById(pass.id) is not { } season)
            return new();
        var milestone = season.GetMilestoneByLevel(request.level) ?? throw Refusal.NotFound("The season has no such level");
        if (pass.HasCollectedReward(milestone, request.premium))
            return new();
        Refusal.Unless(pass.CanCollect(milestone, request.premium), "The player hasn't earned this yet");
        (request.premium ? pass.premiumCollected : pass.rewardsCollected).Add(milestone.level);
        player.Give([milestone.GetReward(request.premium, player.Get<PlayerSkinsData>())!], settings, now);
        player.Report(new SeasonGiftCollected(milestone.level, request.premium));
        return new();
    }

    SeasonPassResponse CollectRelic(Player player, CollectRelicPointsRequest request, DateTime now)
    {
        var pass = player.OwnSeasonPass(settings, now);
        if (pass.id != request.seasonId || pass.relicsCollected.Contains(request.itemConfigId))
            return new();
        var relic = Array.Find(Seasons.GetSeasonPassById(pass.id)?.relicItems ?? [], relic => relic.itemConfigId == request.itemConfigId) ?? throw Refusal.NotFound("Nobody looks for this");
        Refusal.Unless(player.Get<PlayerCatalogue>().kinds.ContainsKey(relic.itemConfigId), "The player hasn't found this yet");
        pass.relicsCollected.Add(relic.itemConfigId);
        pass.points += relic.points;
        return new();
    }
}

/// <summary>The player has collected the reward of a season level.</summary>
public sealed record SeasonGiftCollected(int Level, bool IsPremium) : Fact;
