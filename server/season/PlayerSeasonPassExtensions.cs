namespace Vantor.Server;

/// <summary>Updates a player's season pass when another season starts.</summary>
public static class PlayerSeasonPassExtensions
{
    /// <summary>How many rewards the last-chance offer contains, which is sold after a season.</summary>
    const int LastChanceGifts = 2;

    /// <summary>The season level from which the last-chance offer also contains the season's last reward.</summary>
    const int LastChanceSkinLevel = 16;

    /// <summary>The smallest clock change that brings back an earlier season.</summary>
    static readonly TimeSpan longestCorrection = TimeSpan.FromDays(1);

    extension(Player player)
    {
        /// <summary>Returns the player's pass for the season at the given time. If another season has started, keeps the uncollected rewards of the old
        /// one.</summary>
        public PlayerSeasonPassData GetSeasonPass(Settings settings, DateTime now)
        {
            var (seasons, pass) = (settings.Get<SettingsSeasonPassScriptable>().Data, player.Get<PlayerSeasonPassData>());
            if (seasons.GetSeasonStatus(player.Status.level, now) != SeasonStatusType.IN_PROGRESS
                || seasons.GetCurrentSeason(now) is not { } current || current.id == pass.id)
                return pass;
            var old = seasons.GetSeasonPassById(pass.id);
            var before = player.Get<PreviousSeasonRecord>();
            if (old?.startDate > current.startDate)
            {
                // the time may be just before the season's start, for rewards that are counted late; if it is long before, the clock was ahead, and both
                // seasons continue where they were
                if (before.pass.id == current.id && old.startDate - now > longestCorrection)
                {
                    player.Set(before.pass);
                    before.pass = pass;
                }
                return player.Get<PlayerSeasonPassData>();
            }
            var next = before.pass.id == current.id ? before.pass : new() { id = current.id };
            // uncollected rewards stay available if the player has missed a whole season
            next.oldSeason = pass.oldSeason;
            if (old is not null)
            {
                // relics that were found in time count, even if their points weren't collected
                CountRelics(pass, old, player.Catalogue.kinds.ContainsKey);
                if (FindLeft(pass, old) is { } left)
                {
                    player.GiveOldSeasonRewards(settings, now);
                    next.oldSeason = left;
                }
                next.lastChancePurchase = OfferLastChance(pass, old, player.Get<PlayerSkinsData>());
                (pass.oldSeason, pass.lastChancePurchase) = (null, null);
                before.pass = pass;
                // resets the entry price of the season's auctions, which rises with each entry
                foreach (var use in player.FindSeasonEntries(settings))
                    (use.numEntries, use.endDateTime) = (0, default);
            }
            player.Set(next);
            return next;
        }

        /// <summary>Returns how often the player has entered each of the season's auctions.</summary>
        public IEnumerable<AuctionData> FindSeasonEntries(Settings settings) =>
            from pin in settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.SEASON)
            from offer in pin.auctionsData
            let use = player.Get<PlayerGameplayData>().GetAuctionData(offer.auctionId)
            where use is not null
            select use;

        /// <summary>Counts relics that were won before the end of a season, but brought home after it.</summary>
        public void CountLateRelics(IReadOnlyCollection<RuntimeItemData> finds, Settings settings, DateTime now)
        {
            var pass = player.GetSeasonPass(settings, now);
            if (settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(player.GetReadOnly<PreviousSeasonRecord>().pass.id) is not { } season
                || season.startDate > now
                || !Array.Exists(season.relicItems, relic => finds.Any(find => find.itemConfigId == relic.itemConfigId)))
                return;
            var before = player.Get<PreviousSeasonRecord>().pass;
            var reached = before.points;
            CountRelics(before, season, kind => finds.Any(find => find.itemConfigId == kind));
            if (season.GetMilestonesByPointsRange(reached, before.points) is not [_, ..] news)
                return;
            if (pass.oldSeason?.id != before.id)
                player.GiveOldSeasonRewards(settings, now);
            var left = pass.oldSeason ?? new() { id = before.id, premium = before.premium };
            left.points = before.points;
            left.missingRewards.AddRange(news.Where(milestone => before.CanCollect(milestone, isPremium: false)).Select(static milestone => milestone.level));
            left.missingPremium.AddRange(news.Where(milestone => before.CanCollect(milestone, isPremium: true)).Select(static milestone => milestone.level));
            if (left.missingRewards.Count + left.missingPremium.Count > 0)
                pass.oldSeason = left;
            if (pass.lastChancePurchase is not null)
                pass.lastChancePurchase = OfferLastChance(before, season, player.Get<PlayerSkinsData>());
        }

        /// <summary>Gives the uncollected rewards of the previous season, if there are any.</summary>
        public void GiveOldSeasonRewards(Settings settings, DateTime now)
        {
            var pass = player.Get<PlayerSeasonPassData>();
            if (pass.oldSeason is not { } old)
                return;
            pass.oldSeason = null;
            if (player.Get<PreviousSeasonRecord>().pass is var before && before.id == old.id)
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
        return free.Count + premium.Count == 0 ? null
            : new() { id = pass.id, premium = pass.premium, points = pass.points, missingRewards = free, missingPremium = premium };

        List<int> LevelsLeft(bool isPremium) =>
            [.. season.milestones.Where(milestone => pass.CanCollect(milestone, isPremium)).Select(static milestone => milestone.level)];
    }

    /// <summary>Returns the last-chance offer for a season. Null if the player has reached no level or the last one, or if the offer would contain only
    /// gems.</summary>
    public static LastChancePurchaseSeasonPassData? OfferLastChance(PlayerSeasonPassData pass, SeasonPassData season, PlayerSkinsData skins)
    {
        if (pass.GetCurrentMilestoneRange(season) is not ({ } reached, { } next))
            return null;
        var gifts = season.milestones.Where(milestone => milestone.level >= next.level && !milestone.isLast).Take(LastChanceGifts).ToList();
        if (reached.level >= LastChanceSkinLevel)
            gifts.Add(season.milestones[^1]);
        var offer = new LastChancePurchaseSeasonPassData
        {
            id = pass.id,
            level = reached.level,
            premium = pass.premium,
            rewards = pass.premium ? [.. gifts.Select(milestone => milestone.GetReward(isPremium: true, skins)!)] : [],
        };
        return offer.HasOnlyGems() ? null : offer;
    }
}

/// <summary>The player's pass of the previous season, as it was at the end of that season.</summary>
[PlayerRecord("SeasonBefore")]
public sealed class PreviousSeasonRecord
{
    public PlayerSeasonPassData pass = new();
}
