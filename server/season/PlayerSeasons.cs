namespace Vantor.Server;

/// <summary>Keeps a player's season pass with the season that runs.</summary>
public static class PlayerSeasons
{
    /// <summary>How many gifts of the pass the last chance sells.</summary>
    const int LastChanceGifts = 2;

    /// <summary>From this level on the season's last gift is among them.</summary>
    const int LastChanceSkinLevel = 16;

    extension(Player player)
    {
        /// <summary>The pass of the season that runs at a moment. When another one has begun, what was left in the old one is put aside.</summary>
        public PlayerSeasonPassData OwnSeasonPass(Settings settings, DateTime now)
        {
            var (seasons, pass) = (settings.Get<SettingsSeasonPassScriptable>().Data, player.Get<PlayerSeasonPassData>());
            if (seasons.GetSeasonStatus(player.Status.level, now) != SeasonStatusType.IN_PROGRESS || seasons.GetCurrentSeason(now) is not { } current || current.id == pass.id)
                return pass;
            var old = seasons.GetSeasonPassById(pass.id);
            // what the last moments of a season have earned may be counted late
            if (old?.startDate > current.startDate)
                return pass;
            player.PayOldSeason(settings, now);
            var next = new PlayerSeasonPassData { id = current.id };
            if (old is not null)
                (next.oldSeason, next.lastChancePurchase) = (FindLeft(pass, old), OfferLastChance(pass, old, player.Get<PlayerSkinsData>()));
            player.Set(next);
            return next;
        }

        /// <summary>Gives what is left of the season before, if anything is.</summary>
        public void PayOldSeason(Settings settings, DateTime now)
        {
            var pass = player.Get<PlayerSeasonPassData>();
            if (pass.oldSeason is not { } old)
                return;
            pass.oldSeason = null;
            player.Give(old.GetAllRewards(settings.Get<SettingsSeasonPassScriptable>().Data, player.Get<PlayerSkinsData>()), settings, now);
        }
    }

    static OldSeasonPassData? FindLeft(PlayerSeasonPassData pass, SeasonPassData season)
    {
        List<int> free = LevelsLeft(isPremium: false), premium = LevelsLeft(isPremium: true);
        return free.Count + premium.Count == 0 ? null : new() { id = pass.id, premium = pass.premium, points = pass.points, missingRewards = free, missingPremium = premium };

        List<int> LevelsLeft(bool isPremium) => [.. season.milestones.Where(milestone => pass.CanCollect(milestone, isPremium)).Select(static milestone => milestone.level)];
    }

    /// <summary>For who reached a level, but not the last.</summary>
    static LastChancePurchaseSeasonPassData? OfferLastChance(PlayerSeasonPassData pass, SeasonPassData season, PlayerSkinsData skins)
    {
        if (pass.GetCurrentMilestoneRange(season) is not ({ } reached, { } next))
            return null;
        var gifts = season.milestones.Where(milestone => milestone.level >= next.level && !milestone.isLast).Take(LastChanceGifts).ToList();
        if (reached.level >= LastChanceSkinLevel)
            gifts.Add(season.milestones[^1]);
        return new() { id = pass.id, level = reached.level, premium = pass.premium, rewards = pass.premium ? [.. gifts.Select(milestone => milestone.GetReward(isPremium: true, skins)!)] : [] };
    }
}
