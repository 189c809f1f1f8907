namespace Vantor.Server;

/// <summary>Finds other players, both real and made-up ones, and the data that everybody sees about them.</summary>
public static class PlayerProfileExtensions
{
    extension(Player player)
    {
        /// <summary>Updates the data that other players see about this player.</summary>
        public void UpdatePublicProfile()
        {
            var profile = player.SharedRecords.GetOrCreate<PlayerProfileRecord>(player.Id);
            profile.username = player.Profile.username;
            profile.avatarIndex = player.Profile.avatarIndex;
            profile.level = player.Status.level;
            profile.networth = player.Status.GetNetworthBreakdown();
        }

        /// <summary>Returns the data that everybody sees about a player, real or made up; null if no player has this id.</summary>
        public PlayerProfileRecord? FindProfile(string playerId, Settings settings, DateTime now) =>
            settings.Bots.FindBot(playerId)?.GetProfile(now) ?? player.SharedRecords.Find<PlayerProfileRecord>(playerId);

        /// <summary>Returns the ids of the players whose cities can be visited: the fixed neighbours, all real players, and made-up players of a similar level,
        /// who are chosen anew each day.</summary>
        public List<string> FindVisitablePlayerIds(Settings settings, DateTime now)
        {
            const int maxLevelDifference = 3, randomBotCount = 20;

            // no made-up player is below the level that unlocks visits
            var unlockLevel = settings.Get<SettingsVisitCityScriptable>().Data.unlockLevel;
            var lowestLevel = Math.Max(unlockLevel, player.Status.level - maxLevelDifference);
            var levelRange = lowestLevel..(lowestLevel + 2 * maxLevelDifference);

            var neighbourIds = settings.Bots.NeighbourBots.Select(static bot => bot.Id).ToArray();
            var randomOfToday = RandomExtensions.CreateSeededRandom($"{player.Id} {now:yyyy-MM-dd}");
            var randomBots = settings.Bots.PickRandomBots(randomBotCount, levelRange, randomOfToday, now, excludedIds: neighbourIds.ToHashSet());

            var humanPlayerIds = player.FindOtherHumanPlayers().Select(static entry => entry.Key);
            return [.. neighbourIds, .. randomBots.Select(static bot => bot.Id), .. humanPlayerIds];
        }

        /// <summary>Returns the players with the highest net worth, real and made-up ones, by their ids.</summary>
        public List<KeyValuePair<string, PlayerProfileRecord>> FindRichestPlayers(int count, Settings settings, DateTime now)
        {
            var richestBots = settings.Bots.FindRichestBots(count, now).Select(bot => KeyValuePair.Create(bot.Id, bot.GetProfile(now)));
            var allCandidates = richestBots.Concat(player.SharedRecords.GetAll<PlayerProfileRecord>());
            return [.. allCandidates.OrderByDescending(static entry => entry.Value.networth.GetTotalNetWorth()).Take(count)];
        }

        /// <summary>Returns all other real players who have a name.</summary>
        public IEnumerable<KeyValuePair<string, PlayerProfileRecord>> FindOtherHumanPlayers() =>
            player.SharedRecords.GetAll<PlayerProfileRecord>().Where(entry => entry.Key != player.Id && entry.Value.username.Length > 0);
    }
}
