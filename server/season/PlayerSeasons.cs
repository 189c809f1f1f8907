namespace Vantor.Server;

/// <summary>Keeps a player's season pass with the season that runs.</summary>
public static class PlayerSeasons
{
    /// <summary>How many gifts of the pass the last chance sells.</summary>
    const int LastChanceGifts = 2;

    /// <summary>From this level on the season's last gift is among them.</summary>
    const int LastChanceSkinLevel = 16;

    /// <summary>Clocks that are set by less change no season.</summary>
    static readonly TimeSpan longestCorrection = TimeSpan.FromDays(1);

    extension(Player player)
    {
        /// <summary>The pass of the season that runs at a moment. When another one has begun, what was left in the old one is put aside.</summary>
        public PlayerSeasonPassData OwnSeasonPass(Settings settings, DateTime now)
        {
            var (seasons, pass) = (settings.Get<SettingsSeasonPassScriptable>().Data, player.Get<PlayerSeasonPassData>());
            if (seasons.GetSeasonStatus(player.Status.level, now) != SeasonStatusType.IN_PROGRESS || seasons.GetCurrentSeason(now) is not { } current || current.id == pass.id)
                return pass;
            var old = seasons.GetSeasonPassById(pass.id);
            var before = player.Get<SeasonBefore>();
            if (old?.startDate > current.startDate)
            {
                // what the last moments of a season have earned may be counted late; else the clock was ahead, and each of the two goes on where it was
                if (before.pass.id == current.id && old.startDate - now > longestCorrection)
                {
                    player.Set(before.pass);
                    before.pass = pass;
                }
                return player.Get<PlayerSeasonPassData>();
            }
            var next = before.pass.id == current.id ? before.pass : new() { id = current.id };
            // whoever wasn't here for a whole season still finds what he left in the one before
            next.oldSeason = pass.oldSeason;
            if (old is not null)
            {
                // what was found in time counts, though nobody has fetched its points
                CountRelics(pass, old, player.Catalogue.kinds.ContainsKey);
                if (FindLeft(pass, old) is { } left)
                {
                    player.PayOldSeason(settings, now);
                    next.oldSeason = left;
                }
                next.lastChancePurchase = OfferLastChance(pass, old, player.Get<PlayerSkinsData>());
                (pass.oldSeason, pass.lastChancePurchase) = (null, null);
                before.pass = pass;
                // its auction costs as little as on any first visit
                foreach (var use in player.FindSeasonEntries(settings))
                    (use.numEntries, use.endDateTime) = (0, default);
            }
            player.Set(next);
            return next;
        }

        /// <summary>How often the player has entered the auctions that belong to the season.</summary>
        public IEnumerable<AuctionData> FindSeasonEntries(Settings settings) =>
            from pin in settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.SEASON)
            from offer in pin.auctionsData
            let use = player.Get<PlayerGameplayData>().GetAuctionData(offer.auctionId)
            where use is not null
            select use;

        /// <summary>Counts relics that were won before a season's end and came home after it.</summary>
        public void CountLateRelics(IReadOnlyCollection<RuntimeItemData> finds, Settings settings, DateTime now)
        {
            var pass = player.OwnSeasonPass(settings, now);
            if (settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(player.Look<SeasonBefore>().pass.id) is not { } season || season.startDate > now
                || !Array.Exists(season.relicItems, relic => finds.Any(find => find.itemConfigId == relic.itemConfigId)))
                return;
            var before = player.Get<SeasonBefore>().pass;
            var reached = before.points;
            CountRelics(before, season, kind => finds.Any(find => find.itemConfigId == kind));
            if (season.GetMilestonesByPointsRange(reached, before.points) is not [_, ..] news)
                return;
            if (pass.oldSeason?.id != before.id)
                player.PayOldSeason(settings, now);
            var left = pass.oldSeason ?? new() { id = before.id, premium = before.premium };
            left.points = before.points;
            left.missingRewards.AddRange(news.Where(milestone => before.CanCollect(milestone, isPremium: false)).Select(static milestone => milestone.level));
            left.missingPremium.AddRange(news.Where(milestone => before.CanCollect(milestone, isPremium: true)).Select(static milestone => milestone.level));
            if (left.missingRewards.Count + left.missingPremium.Count > 0)
                pass.oldSeason = left;
            if (pass.lastChancePurchase is not null)
                pass.lastChancePurchase = OfferLastChance(before, season, player.Get<PlayerSkinsData>());
        }

        /// <summary>Gives what is left of the season before, if anything is.</summary>
        public void PayOldSeason(Settings settings, DateTime now)
        {
            var pass = player.Get<PlayerSeasonPassData>();
            if (pass.oldSeason is not { } old)
                return;
            pass.oldSeason = null;
            if (player.Get<SeasonBefore>().pass is var before && before.id == old.id)
            {
                before.rewardsCollected.AddRange(old.missingRewards);
                before.premiumCollected.AddRange(old.missingPremium);
            }
            player.Give(old.GetAllRewards(settings.Get<SettingsSeasonPassScriptable>().Data, player.Get<PlayerSkinsData>()), settings, now);
        }
    }

    static void CountRelics(PlayerSeasonPassData pass, SeasonPassData season, Predicate<string> isFound)
    {
        foreach (var relic in season.relicItems)
            if (!pass.relicsCollected.Contains(relic.itemConfigId) && isFound(relic.itemConfigId))
            {
                pass.points += relic.points;
                pass.relicsCollected.Add(relic.itemConfigId);
            }
    }

    static OldSeasonPassData? FindLeft(PlayerSeasonPassData pass, SeasonPassData season)
    {
        List<int> free = LevelsLeft(isPremium: false), premium = LevelsLeft(isPremium: true);
        return free.Count + premium.Count == 0 ? null : new() { id = pass.id, premium = pass.premium, points = pass.points, missingRewards = free, missingPremium = premium };

        List<int> LevelsLeft(bool isPremium) => [.. season.milestones.Where(milestone => pass.CanCollect(milestone, isPremium)).Select(static milestone => milestone.level)];
    }

    /// <summary>For who reached a level, but not the last.</summary>
    public static LastChancePurchaseSeasonPassData? OfferLastChance(PlayerSeasonPassData pass, SeasonPassData season, PlayerSkinsData skins)
    {
        if (pass.GetCurrentMilestoneRange(season) is not ({ } reached, { } next))
            return null;
        var gifts = season.milestones.Where(milestone => milestone.level >= next.level && !milestone.isLast).Take(LastChanceGifts).ToList();
        if (reached.level >= LastChanceSkinLevel)
            gifts.Add(season.milestones[^1]);
        var offer = new LastChancePurchaseSeasonPassData { id = pass.id, level = reached.level, premium = pass.premium, rewards = pass.premium ? [.. gifts.Select(milestone => milestone.GetReward(isPremium: true, skins)!)] : [] };
        return offer.HasOnlyGems() ? null : offer;
    }
}

/// <summary>The player's pass of the season before, as it was at its end.</summary>
[PlayerRecord("SeasonBefore")]
public sealed class SeasonBefore
{
    public PlayerSeasonPassData pass = new();
}
