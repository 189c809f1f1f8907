namespace Vantor.Server;

/// <summary>Finds the other players whom a player can meet, real and made-up ones.</summary>
public static class PlayerProfileExtensions
{
    extension(Player player)
    {
        /// <summary>Updates the data that other players see.</summary>
        public void UpdateProfile()
        {
            var card = player.SharedRecords.Get<PlayerProfileRecord>(player.Id);
            (card.username, card.avatarIndex) = (player.Info.username, player.Info.avatarIndex);
            (card.level, card.networth) = (player.Status.level, player.Status.GetNetworthBreakdown());
        }

        /// <summary>Returns what others see of a player, real or made up; null if no player has this id.</summary>
        public PlayerProfileRecord? FindProfile(string id, Settings settings, DateTime now) =>
            settings.Bots.Find(id)?.GetProfile(now) ?? player.SharedRecords.Find<PlayerProfileRecord>(id);

        /// <summary>Returns the ids of the players who can be visited: the fixed neighbours, made-up players of a similar level who change every day, and all
        /// real players.</summary>
        public List<string> FindPlayersToVisit(Settings settings, DateTime now)
        {
            const int near = 3, count = 20;
            var (people, level) = (settings.Bots, Math.Max(near + settings.Get<SettingsVisitCityScriptable>().Data.unlockLevel, player.Status.level));
            var others = people.PickRandom(count, (level - near)..(level + near), null, RandomExtensions.CreateRandom($"{player.Id} {now:yyyy-MM-dd}"), now,
                people.Neighbours.Select(static one => one.Id).ToHashSet());
            return [.. people.Neighbours.Concat(others).Select(static one => one.Id), .. player.FindOtherRealPlayers().Select(static one => one.Key)];
        }

        /// <summary>Returns the players with the highest net worth, real and made-up ones.</summary>
        public List<KeyValuePair<string, PlayerProfileRecord>> FindRichest(int count, Settings settings, DateTime now) =>
        [
            .. settings.Bots.FindRichest(count, now).Select(one => KeyValuePair.Create(one.Id, one.GetProfile(now)))
                .Concat(player.SharedRecords.All<PlayerProfileRecord>())
                .OrderByDescending(static one => one.Value.networth.GetTotalNetWorth()).Take(count),
        ];

        /// <summary>Returns all other real players who have a name.</summary>
        public IEnumerable<KeyValuePair<string, PlayerProfileRecord>> FindOtherRealPlayers() =>
            player.SharedRecords.All<PlayerProfileRecord>().Where(one => one.Key != player.Id && one.Value.username.Length > 0);
    }
}
