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
            (profile.level, profile.networth) = (player.Status.level, player.Status.GetNetworthBreakdown());
        }

        /// <summary>Returns the data that everybody sees about a player, real or made up; null if no player has this id.</summary>
        public PlayerProfileRecord? FindProfile(string playerId, Settings settings, DateTime now) =>
            settings.Bots.FindBot(playerId)?.GetProfile(now) ?? player.SharedRecords.Find<PlayerProfileRecord>(playerId);

        /// <summary>Returns the ids of the players whose cities can be visited: the fixed neighbours, all real players, and made-up players of a similar level,
        /// who are chosen anew each day.</summary>
        public List<string> FindVisitablePlayerIds(Settings settings, DateTime now)
        {
            const int near = 3, count = 20;
            var bots = settings.Bots;
            var level = Math.Max(near + settings.Get<SettingsVisitCityScriptable>().Data.unlockLevel, player.Status.level);
            var others = bots.PickRandomBots(count, (level - near)..(level + near), null,
                RandomExtensions.CreateSeededRandom($"{player.Id} {now:yyyy-MM-dd}"), now,
                bots.NeighbourBots.Select(static one => one.Id).ToHashSet());
            return [.. bots.NeighbourBots.Concat(others).Select(static one => one.Id), .. player.FindOtherHumanPlayers().Select(static one => one.Key)];
        }

        /// <summary>Returns the players with the highest net worth, real and made-up ones.</summary>
        public List<KeyValuePair<string, PlayerProfileRecord>> FindRichestPlayers(int count, Settings settings, DateTime now) =>
        [
            .. settings.Bots.FindRichestBots(count, now).Select(one => KeyValuePair.Create(one.Id, one.GetProfile(now)))
                .Concat(player.SharedRecords.GetAll<PlayerProfileRecord>())
                .OrderByDescending(static one => one.Value.networth.GetTotalNetWorth()).Take(count),
        ];

        /// <summary>Returns all other real players who have a name.</summary>
        public IEnumerable<KeyValuePair<string, PlayerProfileRecord>> FindOtherHumanPlayers() =>
            player.SharedRecords.GetAll<PlayerProfileRecord>().Where(one => one.Key != player.Id && one.Value.username.Length > 0);
    }
}
