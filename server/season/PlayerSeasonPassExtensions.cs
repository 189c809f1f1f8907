namespace Vantor.Server;

/// <summary>Updates the player's season pass when another season starts, and keeps the rewards of the old season.</summary>
public static class PlayerSeasonPassExtensions
{
    /// <summary>How many rewards the last-chance offer contains. This offer is sold after the end of a season.</summary>
    const int LastChanceRewardCount = 2;

    /// <summary>The season level from which the last-chance offer also contains the season's last reward.</summary>
    const int MinLevelForLastReward = 16;

    /// <summary>If the player's season starts more than this time after now, the system clock was set back.
    /// The player then returns to the previous season.</summary>
    static readonly TimeSpan maxIgnoredClockChange = TimeSpan.FromDays(1);

    extension(Player player)
    {
        /// <summary>Returns the player's pass for the season at the given time. If another season has started, the uncollected rewards of the old one stay
        /// available.</summary>
        public PlayerSeasonPassData GetCurrentSeasonPass(Settings settings, DateTime now)
        {
            var seasons = settings.Get<SettingsSeasonPassScriptable>().Data;
            var pass = player.Get<PlayerSeasonPassData>();
            if (seasons.GetSeasonStatus(player.Status.level, now) != SeasonStatusType.IN_PROGRESS
                || seasons.GetCurrentSeason(now) is not { } currentSeason || currentSeason.id == pass.id)
                return pass;

            var oldSeason = seasons.GetSeasonPassById(pass.id);
            var previousRecord = player.Get<PreviousSeasonRecord>();
            if (oldSeason?.startDate > currentSeason.startDate)
            {
                // The player's season hasn't started yet, so the system clock was probably set back. The player then returns to the previous season.
                // A difference of up to one day is ignored, because late rewards for the previous day are given with a time on that day.
                if (previousRecord.pass.id == currentSeason.id && oldSeason.startDate - now > maxIgnoredClockChange)
                {
                    player.Set(previousRecord.pass);
                    previousRecord.pass = pass;
                }

                return player.Get<PlayerSeasonPassData>();
            }

            var newPass = previousRecord.pass.id == currentSeason.id ? previousRecord.pass : new() { id = currentSeason.id };

            // the old pass can still contain uncollected rewards from an even earlier season; they are moved to the new pass
            newPass.oldSeason = pass.oldSeason;
            if (oldSeason is not null)
            {
                // adds the points of relics that the player found before the season ended, even if the player didn't collect these points
                AddRelicPoints(pass, oldSeason, player.DiscoveredItemCatalog.kinds.ContainsKey);
                if (FindUncollectedRewards(pass, oldSeason) is { } uncollectedRewards)
                {
                    player.GivePreviousSeasonRewards(settings, now);
                    newPass.oldSeason = uncollectedRewards;
                }

                newPass.lastChancePurchase = CreateLastChanceOffer(pass, oldSeason, player.Get<PlayerSkinsData>());
                pass.oldSeason = null;
                pass.lastChancePurchase = null;
                previousRecord.pass = pass;

                // resets the entry price of the season's auctions, which rises with each entry
                foreach (var entryData in player.GetSeasonAuctionData(settings))
                {
                    entryData.numEntries = 0;
                    entryData.endDateTime = default;
                }
            }

            player.Set(newPass);
            return newPass;
        }

        /// <summary>Returns the player's data for each of the season's auctions that the player has entered, such as the number of entries.</summary>
        public IEnumerable<AuctionData> GetSeasonAuctionData(Settings settings) =>
            from pin in settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.SEASON)
            from offer in pin.auctionsData
            let entryData = player.Get<PlayerGameplayData>().GetAuctionData(offer.auctionId)
            where entryData is not null
            select entryData;

        /// <summary>Counts relics that the player won before the end of a season, but brought home after it.</summary>
        public void AddRelicPointsToPreviousSeason(IReadOnlyCollection<RuntimeItemData> items, Settings settings, DateTime now)
        {
            var pass = player.GetCurrentSeasonPass(settings, now);
            if (settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(player.GetReadOnly<PreviousSeasonRecord>().pass.id) is not { } season
                || season.startDate > now
                || !Array.Exists(season.relicItems, relic => items.Any(item => item.itemConfigId == relic.itemConfigId)))
                return;

            var previousPass = player.Get<PreviousSeasonRecord>().pass;
            var oldPoints = previousPass.points;
            AddRelicPoints(previousPass, season, itemConfigId => items.Any(item => item.itemConfigId == itemConfigId));
            if (season.GetMilestonesByPointsRange(oldPoints, previousPass.points) is not [_, ..] newMilestones)
                return;

            if (pass.oldSeason?.id != previousPass.id)
                player.GivePreviousSeasonRewards(settings, now);
            var oldSeason = pass.oldSeason ?? new() { id = previousPass.id, premium = previousPass.premium };
            oldSeason.points = previousPass.points;
            oldSeason.missingRewards.AddRange(newMilestones
                .Where(milestone => previousPass.CanCollect(milestone, isPremium: false)).Select(static milestone => milestone.level));
            oldSeason.missingPremium.AddRange(newMilestones
                .Where(milestone => previousPass.CanCollect(milestone, isPremium: true)).Select(static milestone => milestone.level));
            if (oldSeason.missingRewards.Count + oldSeason.missingPremium.Count > 0)
                pass.oldSeason = oldSeason;
            if (pass.lastChancePurchase is not null)
                pass.lastChancePurchase = CreateLastChanceOffer(previousPass, season, player.Get<PlayerSkinsData>());
        }

        /// <summary>Gives the player the uncollected rewards of the previous season, if there are any.</summary>
        public void GivePreviousSeasonRewards(Settings settings, DateTime now)
        {
            var pass = player.Get<PlayerSeasonPassData>();
            if (pass.oldSeason is not { } oldSeason)
                return;

            pass.oldSeason = null;
            if (player.Get<PreviousSeasonRecord>().pass is var previousPass && previousPass.id == oldSeason.id)
            {
                previousPass.rewardsCollected.AddRange(oldSeason.missingRewards);
                previousPass.premiumCollected.AddRange(oldSeason.missingPremium);
            }

            player.GiveRewards(oldSeason.GetAllRewards(settings.Get<SettingsSeasonPassScriptable>().Data, player.Get<PlayerSkinsData>()), settings, now);
        }
    }

    static void AddRelicPoints(PlayerSeasonPassData pass, SeasonPassData season, Predicate<string> isFound)
    {
        foreach (var relic in season.relicItems)
            if (!pass.relicsCollected.Contains(relic.itemConfigId) && isFound(relic.itemConfigId))
            {
                pass.points += relic.points;
                pass.relicsCollected.Add(relic.itemConfigId);
            }
    }

    static OldSeasonPassData? FindUncollectedRewards(PlayerSeasonPassData pass, SeasonPassData season)
    {
        List<int> freeLevels = GetUncollectedLevels(isPremium: false), premiumLevels = GetUncollectedLevels(isPremium: true);
        return freeLevels.Count + premiumLevels.Count == 0 ? null
            : new() { id = pass.id, premium = pass.premium, points = pass.points, missingRewards = freeLevels, missingPremium = premiumLevels };

        List<int> GetUncollectedLevels(bool isPremium) =>
            [.. season.milestones.Where(milestone => pass.CanCollect(milestone, isPremium)).Select(static milestone => milestone.level)];
    }

    /// <summary>Returns the last-chance offer for a season. Returns null if the player has reached no level or the last one, or if the offer would contain only
    /// gems.</summary>
    public static LastChancePurchaseSeasonPassData? CreateLastChanceOffer(PlayerSeasonPassData pass, SeasonPassData season, PlayerSkinsData skins)
    {
        if (pass.GetCurrentMilestoneRange(season) is not ({ } reachedMilestone, { } nextMilestone))
            return null;

        var offeredMilestones = season.milestones
            .Where(milestone => milestone.level >= nextMilestone.level && !milestone.isLast).Take(LastChanceRewardCount).ToList();
        if (reachedMilestone.level >= MinLevelForLastReward)
            offeredMilestones.Add(season.milestones[^1]);
        var offer = new LastChancePurchaseSeasonPassData
        {
            id = pass.id,
            level = reachedMilestone.level,
            premium = pass.premium,
            rewards = pass.premium ? [.. offeredMilestones.Select(milestone => milestone.GetReward(isPremium: true, skins)!)] : [],
        };
        return offer.HasOnlyGems() ? null : offer;
    }
}

/// <summary>The player's pass of the previous season. Points and rewards that the player gets later for that season are added to it.</summary>
[PlayerRecord("SeasonBefore")]
public sealed class PreviousSeasonRecord
{
    public PlayerSeasonPassData pass = new();
}
