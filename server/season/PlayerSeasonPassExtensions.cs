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
        /// <summary>Returns the player's pass for the season at the given time. If this is another season than before, replaces the pass first.</summary>
        public PlayerSeasonPassData GetCurrentSeasonPass(Settings settings, DateTime now)
        {
            player.ReplacePassIfSeasonHasChanged(settings, now);
            return player.Get<PlayerSeasonPassData>();
        }

        void ReplacePassIfSeasonHasChanged(Settings settings, DateTime now)
        {
            var seasons = settings.Get<SettingsSeasonPassScriptable>().Data;
            var pass = player.Get<PlayerSeasonPassData>();
            var isSeasonInProgress = seasons.GetSeasonStatus(player.Status.level, now) == SeasonStatusType.IN_PROGRESS;
            var currentSeason = isSeasonInProgress ? seasons.GetCurrentSeason(now) : null;
            if (currentSeason is null || currentSeason.id == pass.id)
                return;

            var seasonOfPass = seasons.GetSeasonPassById(pass.id);
            var isPassFromLaterSeason = seasonOfPass?.startDate > currentSeason.startDate;
            if (isPassFromLaterSeason)
                player.ReturnToEarlierSeasonIfClockWasSetBack(currentSeason, laterSeason: seasonOfPass!, now);
            else
                player.StartSeason(currentSeason, lastSeason: seasonOfPass, settings, now);
        }

        /// <summary>Gives the player the pass of an earlier season again, if the system clock was set back to a time in that season.</summary>
        void ReturnToEarlierSeasonIfClockWasSetBack(SeasonPassData earlierSeason, SeasonPassData laterSeason, DateTime now)
        {
            // a difference of a day can have another reason: late rewards are given with a time on the previous day
            var wasClockSetBack = laterSeason.startDate - now > maxIgnoredClockChange;
            var storedPass = player.Get<PreviousSeasonRecord>().pass;
            var isStoredPassOfEarlierSeason = storedPass.id == earlierSeason.id;
            if (!wasClockSetBack || !isStoredPassOfEarlierSeason)
                return;

            // the later pass is stored until its season starts again
            player.Get<PreviousSeasonRecord>().pass = player.Get<PlayerSeasonPassData>();
            player.Set(storedPass);
        }

        /// <summary>Replaces the player's pass with one for a new season.</summary>
        /// <param name="lastSeason">The season of the player's last pass; null if the player has none, or if the season no longer exists.</param>
        void StartSeason(SeasonPassData newSeason, SeasonPassData? lastSeason, Settings settings, DateTime now)
        {
            var newPass = player.GetStoredOrNewPass(newSeason.id);

            // rewards from the season before the last one stay available
            newPass.oldSeason = player.Get<PlayerSeasonPassData>().oldSeason;
            if (lastSeason is not null)
                player.EndSeason(lastSeason, newPass, settings, now);
            player.Set(newPass);
        }

        /// <summary>Returns a new pass for the season. If the player has already played this season before the system clock was set back, returns the stored
        /// pass instead.</summary>
        PlayerSeasonPassData GetStoredOrNewPass(string seasonId)
        {
            var storedPass = player.Get<PreviousSeasonRecord>().pass;
            return storedPass.id == seasonId ? storedPass : new() { id = seasonId };
        }

        /// <summary>Ends the season of the player's current pass. The next pass gets everything that the player can still collect or buy from this season. The
        /// ended pass is stored in <see cref="PreviousSeasonRecord"/>.</summary>
        void EndSeason(SeasonPassData endedSeason, PlayerSeasonPassData nextPass, Settings settings, DateTime now)
        {
            // also counts the relics whose points the player hasn't collected
            var endedPass = player.Get<PlayerSeasonPassData>();
            AddRelicPoints(endedPass, endedSeason, isFound: player.DiscoveredItemCatalog.kinds.ContainsKey);

            player.MoveUncollectedRewards(endedPass, endedSeason, nextPass, settings, now);
            nextPass.lastChancePurchase = CreateLastChanceOffer(endedPass, endedSeason, player.Get<PlayerSkinsData>());

            player.StoreEndedPass(endedPass);
            player.ResetEntryPricesOfSeasonAuctions(settings);
        }

        /// <summary>Stores a pass without the rewards and the offer that it contains from the season before it.</summary>
        void StoreEndedPass(PlayerSeasonPassData endedPass)
        {
            endedPass.oldSeason = null;
            endedPass.lastChancePurchase = null;
            player.Get<PreviousSeasonRecord>().pass = endedPass;
        }

        /// <summary>Moves the uncollected rewards of the ended season to the next pass. A pass has room for only one old season, so the player gets the rewards
        /// of an earlier one immediately.</summary>
        void MoveUncollectedRewards(
            PlayerSeasonPassData endedPass, SeasonPassData endedSeason, PlayerSeasonPassData nextPass, Settings settings, DateTime now)
        {
            var uncollectedRewards = FindUncollectedRewards(endedPass, endedSeason);
            if (uncollectedRewards is null)
                return;

            player.GiveOldSeasonRewards(settings, now);
            nextPass.oldSeason = uncollectedRewards;
        }

        /// <summary>Resets the number of entries to the season's auctions, because the entry price rises with it.</summary>
        void ResetEntryPricesOfSeasonAuctions(Settings settings)
        {
            foreach (var entryData in player.GetSeasonAuctionData(settings))
            {
                entryData.numEntries = 0;
                entryData.endDateTime = default;
            }
        }

        /// <summary>Returns the player's data for each of the season's auctions that the player has entered, such as the number of entries.</summary>
        public IEnumerable<AuctionData> GetSeasonAuctionData(Settings settings) =>
            from pin in settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.SEASON)
            from offer in pin.auctionsData
            let entryData = player.Get<PlayerGameplayData>().GetAuctionData(offer.auctionId)
            where entryData is not null
            select entryData;

        /// <summary>Counts relics that the player won before the end of a season, but brought home after it.</summary>
        public void AddPointsOfLateRelics(IReadOnlyCollection<RuntimeItemData> items, Settings settings, DateTime now)
        {
            // if the relics' season has just ended, its pass is only now stored as the previous one
            player.ReplacePassIfSeasonHasChanged(settings, now);

            // after the system clock was set back, this can be a later season
            var previousSeasonId = player.GetReadOnly<PreviousSeasonRecord>().pass.id;
            var previousSeason = settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(previousSeasonId);
            if (previousSeason is null || previousSeason.startDate > now)
                return;

            var foundItemIds = items.Select(static item => item.itemConfigId).ToHashSet();
            var hasFoundRelics = Array.Exists(previousSeason.relicItems, relic => foundItemIds.Contains(relic.itemConfigId));
            if (hasFoundRelics)
                player.AddRelicPointsToPreviousPass(previousSeason, foundItemIds, settings, now);
        }

        /// <summary>Adds the points of found relics to the pass of the previous season. The player can collect the rewards of new milestones.</summary>
        void AddRelicPointsToPreviousPass(SeasonPassData previousSeason, HashSet<string> foundItemIds, Settings settings, DateTime now)
        {
            var previousPass = player.Get<PreviousSeasonRecord>().pass;
            var pointsBefore = previousPass.points;
            AddRelicPoints(previousPass, previousSeason, isFound: foundItemIds.Contains);

            var newMilestones = previousSeason.GetMilestonesByPointsRange(pointsBefore, previousPass.points);
            if (newMilestones.Count > 0)
                player.AddRewardsOfPreviousSeason(newMilestones, previousSeason, settings, now);
        }

        /// <summary>Lets the player collect the rewards of milestones that were reached after the end of the season. Also updates the offer to buy missed
        /// rewards.</summary>
        void AddRewardsOfPreviousSeason(List<SeasonPassMilestone> newMilestones, SeasonPassData previousSeason, Settings settings, DateTime now)
        {
            var previousPass = player.Get<PreviousSeasonRecord>().pass;
            var uncollectedRewards = player.GetUncollectedRewardsOf(previousPass, settings, now);
            uncollectedRewards.points = previousPass.points;
            uncollectedRewards.missingRewards.AddRange(GetUncollectedLevels(previousPass, newMilestones, isPremium: false));
            uncollectedRewards.missingPremium.AddRange(GetUncollectedLevels(previousPass, newMilestones, isPremium: true));

            var currentPass = player.Get<PlayerSeasonPassData>();
            var canCollectRewards = uncollectedRewards.missingRewards.Count + uncollectedRewards.missingPremium.Count > 0;
            if (canCollectRewards)
                currentPass.oldSeason = uncollectedRewards;
            if (currentPass.lastChancePurchase is not null)
                currentPass.lastChancePurchase = CreateLastChanceOffer(previousPass, previousSeason, player.Get<PlayerSkinsData>());
        }

        /// <summary>Returns the uncollected rewards of the previous season that the current pass contains. If there are none yet, returns an empty list for
        /// them. A pass has room for only one old season, so the player immediately gets the rewards of any other season.</summary>
        OldSeasonPassData GetUncollectedRewardsOf(PlayerSeasonPassData previousPass, Settings settings, DateTime now)
        {
            var currentPass = player.Get<PlayerSeasonPassData>();
            var hasRewardsOfOtherSeason = currentPass.oldSeason is not null && currentPass.oldSeason.id != previousPass.id;
            if (hasRewardsOfOtherSeason)
                player.GiveOldSeasonRewards(settings, now);

            return currentPass.oldSeason ?? new() { id = previousPass.id, premium = previousPass.premium };
        }

        /// <summary>Gives the player the uncollected rewards of an old season that the current pass contains, if there are any.</summary>
        public void GiveOldSeasonRewards(Settings settings, DateTime now)
        {
            var currentPass = player.Get<PlayerSeasonPassData>();
            var uncollectedRewards = currentPass.oldSeason;
            if (uncollectedRewards is null)
                return;

            currentPass.oldSeason = null;
            MarkAsCollected(uncollectedRewards, player.Get<PreviousSeasonRecord>().pass);

            var rewards = uncollectedRewards.GetAllRewards(settings.Get<SettingsSeasonPassScriptable>().Data, player.Get<PlayerSkinsData>());
            player.GiveRewards(rewards, settings, now);
        }
    }

    /// <summary>Marks rewards as collected in the stored pass, if this is the pass of their season.</summary>
    static void MarkAsCollected(OldSeasonPassData rewards, PlayerSeasonPassData storedPass)
    {
        if (storedPass.id != rewards.id)
            return;

        storedPass.rewardsCollected.AddRange(rewards.missingRewards);
        storedPass.premiumCollected.AddRange(rewards.missingPremium);
    }

    /// <summary>Adds the points of the found relics to a pass, except those that were already added.</summary>
    static void AddRelicPoints(PlayerSeasonPassData pass, SeasonPassData season, Predicate<string> isFound)
    {
        foreach (var relic in season.relicItems)
            if (!pass.relicsCollected.Contains(relic.itemConfigId) && isFound(relic.itemConfigId))
            {
                pass.points += relic.points;
                pass.relicsCollected.Add(relic.itemConfigId);
            }
    }

    /// <summary>Returns the rewards of a season that the player has earned, but not collected; null if there are none.</summary>
    static OldSeasonPassData? FindUncollectedRewards(PlayerSeasonPassData pass, SeasonPassData season)
    {
        var freeLevels = GetUncollectedLevels(pass, season.milestones, isPremium: false);
        var premiumLevels = GetUncollectedLevels(pass, season.milestones, isPremium: true);
        if (freeLevels.Count + premiumLevels.Count == 0)
            return null;

        return new() { id = pass.id, premium = pass.premium, points = pass.points, missingRewards = freeLevels, missingPremium = premiumLevels };
    }

    /// <summary>Returns the levels of the season pass whose free or premium rewards the player can still collect.</summary>
    static List<int> GetUncollectedLevels(PlayerSeasonPassData pass, IEnumerable<SeasonPassMilestone> milestones, bool isPremium) =>
        [.. milestones.Where(milestone => pass.CanCollect(milestone, isPremium)).Select(static milestone => milestone.level)];

    /// <summary>Returns the last-chance offer for a season. Returns null if the player has reached no level or the last one, or if the offer would contain only
    /// gems.</summary>
    public static LastChancePurchaseSeasonPassData? CreateLastChanceOffer(PlayerSeasonPassData pass, SeasonPassData season, PlayerSkinsData skins)
    {
        var (reachedMilestone, nextMilestone) = pass.GetCurrentMilestoneRange(season);
        if (reachedMilestone is null || nextMilestone is null)
            return null;

        var offer = new LastChancePurchaseSeasonPassData { id = pass.id, level = reachedMilestone.level, premium = pass.premium };

        // without the premium pass, the store product lists the rewards
        if (!pass.premium)
            return offer;

        offer.rewards = [.. GetLastChanceRewards(season, reachedMilestone.level, skins)];
        return offer.HasOnlyGems() ? null : offer;
    }

    /// <summary>Returns the premium rewards of the next levels that the player hasn't reached. For players with a high level, adds the season's last
    /// reward.</summary>
    static IEnumerable<RewardValueDataWithString> GetLastChanceRewards(SeasonPassData season, int reachedLevel, PlayerSkinsData skins)
    {
        var missedMilestones = season.milestones.Where(milestone => milestone.level > reachedLevel && !milestone.isLast);
        var offeredMilestones = missedMilestones.Take(LastChanceRewardCount).ToList();
        if (reachedLevel >= MinLevelForLastReward)
            offeredMilestones.Add(season.milestones[^1]);
        return offeredMilestones.Select(milestone => milestone.GetReward(isPremium: true, skins)!);
    }
}

/// <summary>The player's pass of the previous season. Points and rewards that the player gets later for that season are added to it.</summary>
[PlayerRecord("SeasonBefore")]
public sealed class PreviousSeasonRecord
{
    public PlayerSeasonPassData pass = new();
}
