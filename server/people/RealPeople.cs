namespace Vantor.Server;

/// <summary>The real players of this server among all others.</summary>
public static class RealPeople
{
    extension(Player player)
    {
        /// <summary>Shows the others how far the player has come.</summary>
        public void RenewCard()
        {
            var card = player.World.Get<PlayerCard>(player.Id);
            (card.username, card.avatarIndex) = (player.Info.username, player.Info.avatarIndex);
            (card.level, card.networth) = (player.Status.level, player.Status.GetNetworthBreakdown());
        }

        /// <summary>What one sees of somebody, real or made up; null for an id that nobody has.</summary>
        public PlayerCard? FindCard(string id, Settings settings, DateTime now) =>
            settings.People.Find(id)?.CardAt(now) ?? player.World.Find<PlayerCard>(id);

        /// <summary>Whom the player can visit: those whom everybody knows, some near his level, others each day, and the real players.</summary>
        public List<string> FindNeighbours(Settings settings, DateTime now)
        {
            const int near = 3, count = 20;
            var (people, level) = (settings.People, Math.Max(near + settings.Get<SettingsVisitCityScriptable>().Data.unlockLevel, player.Status.level));
            var others = people.Choose(count, (level - near)..(level + near), null, Chance.Of($"{player.Id} {now:yyyy-MM-dd}"), now,
                people.Neighbours.Select(static one => one.Id).ToHashSet());
            return [.. people.Neighbours.Concat(others).Select(static one => one.Id), .. player.FindOthers().Select(static one => one.Key)];
        }

        /// <summary>The richest of all, real players among them.</summary>
        public List<KeyValuePair<string, PlayerCard>> FindRichest(int count, Settings settings, DateTime now) =>
        [
            .. settings.People.FindRichest(count, now).Select(one => KeyValuePair.Create(one.Id, one.CardAt(now))).Concat(player.World.All<PlayerCard>())
                .OrderByDescending(static one => one.Value.networth.GetTotalNetWorth()).Take(count),
        ];

        /// <summary>The real players whom this one can meet. Who has no name yet isn't seen.</summary>
        public IEnumerable<KeyValuePair<string, PlayerCard>> FindOthers() =>
            player.World.All<PlayerCard>().Where(one => one.Key != player.Id && one.Value.username.Length > 0);
    }
}
