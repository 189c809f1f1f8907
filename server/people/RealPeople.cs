namespace Vantor.Server;

/// <summary>Finds the other players whom a player can meet, real and made-up ones.</summary>
public static class RealPeople
{
    extension(Player player)
    {
        /// <summary>Updates the data that other players see.</summary>
        public void RenewCard()
        {
            var card = player.World.Get<PlayerCard>(player.Id);
            (card.username, card.avatarIndex) = (player.Info.username, player.Info.avatarIndex);
            (card.level, card.networth) = (player.Status.level, player.Status.GetNetworthBreakdown());
        }

        /// <summary>Returns what others see of a player, real or made up; null if no player has this id.</summary>
        public PlayerCard? FindCard(string id, Settings settings, DateTime now) =>
            settings.People.Find(id)?.CardAt(now) ?? player.World.Find<PlayerCard>(id);

        /// <summary>Returns the ids of the players who can be visited: the fixed neighbours, made-up players of a similar level who change every day, and all
        /// real players.</summary>
        public List<string> FindNeighbours(Settings settings, DateTime now)
        {
            const int near = 3, count = 20;
            var (people, level) = (settings.People, Math.Max(near + settings.Get<SettingsVisitCityScriptable>().Data.unlockLevel, player.Status.level));
            var others = people.Choose(count, (level - near)..(level + near), null, Chance.Of($"{player.Id} {now:yyyy-MM-dd}"), now,
                people.Neighbours.Select(static one => one.Id).ToHashSet());
            return [.. people.Neighbours.Concat(others).Select(static one => one.Id), .. player.FindOthers().Select(static one => one.Key)];
        }

        /// <summary>Returns the players with the highest net worth, real and made-up ones.</summary>
        public List<KeyValuePair<string, PlayerCard>> FindRichest(int count, Settings settings, DateTime now) =>
        [
            .. settings.People.FindRichest(count, now).Select(one => KeyValuePair.Create(one.Id, one.CardAt(now))).Concat(player.World.All<PlayerCard>())
                .OrderByDescending(static one => one.Value.networth.GetTotalNetWorth()).Take(count),
        ];

        /// <summary>Returns all other real players who have a name.</summary>
        public IEnumerable<KeyValuePair<string, PlayerCard>> FindOthers() =>
            player.World.All<PlayerCard>().Where(one => one.Key != player.Id && one.Value.username.Length > 0);
    }
}
