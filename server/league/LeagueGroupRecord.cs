namespace Vantor.Server;

/// <summary>The players who compete with each other in one league week. The group stores its own copy of the rules, so that later changes of the settings don't
/// affect it.</summary>
[SharedRecord("LeagueGroup")]
public sealed class LeagueGroupRecord
{
    public DateTime end;

    /// <summary>True once the week is over and the positions are final.</summary>
    public bool isClosed;
    public int divisionOrder;
    public SettingsLeagueData rules = new();

    [StoredInSeparateRows(nameof(LeagueMember.id))]
    public List<LeagueMember> members = [];

    public DateTime StartTime => end.AddHours(-rules.activeTimeHours);

    public DivisionData Division => rules.GetDivisionByOrder(divisionOrder)!;

    /// <summary>Returns whether the player is in this group, and hasn't collected its reward yet.</summary>
    public bool HasActiveMember(string playerId) => members.Exists(member => member.id == playerId && !member.hasCollected);

    /// <summary>Returns the items that a member shows at the given time.</summary>
    List<ExhibitedLeagueItem> GetExhibitedItems(LeagueMember member, DateTime now)
    {
        if (member.isReal)
            return member.finds;

        // the list also contains items that a made-up member wins later in the week
        return
        [
            .. member.finds.Where(shownItem => shownItem.since <= now)
                .OrderByDescending(static shownItem => shownItem.score)
                .DistinctBy(static shownItem => shownItem.item.itemConfigId)
                .Take(rules.scoreItemAmount)
        ];
    }

    /// <summary>Replaces the items that a real player shows in this group.</summary>
    public void SetItemsOfPlayer(string playerId, List<SlotLeagueData> shownSlots, LeagueScoreCalculator scoreCalculator, DateTime now)
    {
        var member = members.Find(member => member.id == playerId)!;
        member.finds = shownSlots.ConvertAll(slot => new ExhibitedLeagueItem
        {
            since = now,
            slotNumber = slot.slotNumber,
            score = scoreCalculator.GetScore(slot.item!),
            item = slot.item!.Copy(),
        });
    }

    /// <summary>Returns all members of the league group with their shown items and scores, sorted by rank.
    /// The ranks depend on the scores, and no longer change after the league week has ended.</summary>
    public List<RankedMember> GetRanking(DateTime now)
    {
        var ranking = members.ConvertAll(member =>
        {
            var shownItems = GetExhibitedItems(member, now);
            return new RankedMember(member, shownItems, Score: shownItems.Sum(static shownItem => shownItem.score));
        });

        // all positions are 0 until the week's result is final
        return [.. ranking.OrderBy(static ranked => ranked.Member.position).ThenByDescending(static ranked => ranked.Score)];
    }

    /// <summary>If the league week is over, closes this league group and stores the final rank of each member.</summary>
    public void CloseIfOver(DateTime now)
    {
        if (isClosed || now < end)
            return;

        foreach (var (index, ranked) in GetRanking(end).Index())
        {
            ranked.Member.position = index + 1;
            ranked.Member.finds = ranked.ShownItems;
        }

        isClosed = true;
    }

    /// <summary>A member of the league group, with the items that it shows at a certain time and their total score.</summary>
    public sealed record RankedMember(LeagueMember Member, List<ExhibitedLeagueItem> ShownItems, int Score);

    public sealed class LeagueMember
    {
        public string id = "";

        /// <summary>True for a real player, false for a made-up one.</summary>
        public bool isReal;
        public bool hasCollected;

        /// <summary>The player's final rank in the league group, starting at 1; 0 until the week's result is final.</summary>
        public int position;

        /// <summary>The items that this member of the league group shows now, or will show later in the week.</summary>
        public List<ExhibitedLeagueItem> finds = [];
    }

    public sealed class ExhibitedLeagueItem
    {
        /// <summary>The time from which the player shows this item in the league.</summary>
        public DateTime since;

        /// <summary>The item's score, including the bonus of the week.</summary>
        public int score;
        public int slotNumber;
        public RuntimeItemData item = new();
    }
}
