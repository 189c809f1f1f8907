namespace Vantor.Server;

/// <summary>Those who compete in one week. It is worked out once, so whatever changes in the settings leaves it alone.</summary>
[WorldRecord("LeagueGroup")]
public sealed class LeagueGroup
{
    public DateTime end;

    /// <summary>Its places are final.</summary>
    public bool isClosed;
    public int divisionOrder;
    public SettingsLeagueData rules = new();

    [OwnRows(nameof(Member.id))]
    public List<Member> members = [];

    public sealed class Member
    {
        public string id = "";

        /// <summary>A player of this server.</summary>
        public bool isReal;
        public bool hasCollected;

        /// <summary>His final one, from 1.</summary>
        public int position;

        /// <summary>What he shows, or will show.</summary>
        public List<ShownFind> finds = [];
    }

    public sealed class ShownFind
    {
        /// <summary>From when on.</summary>
        public DateTime since;

        /// <summary>With the week's bonus.</summary>
        public int score;
        public int slotNumber;
        public RuntimeItemData item = new();
    }

    public DateTime Start => end.AddHours(-rules.activeTimeHours);

    public DivisionData Division => rules.GetDivisionByOrder(divisionOrder)!;

    /// <summary>The best that somebody can show by now.</summary>
    public List<ShownFind> FindShown(Member member, DateTime now) => member.isReal ? member.finds
        : [.. member.finds.Where(find => find.since <= now).OrderByDescending(static find => find.score).DistinctBy(static find => find.item.itemConfigId).Take(rules.scoreItemAmount)];

    /// <summary>Everybody by his score; who was there first stands before his equals.</summary>
    public List<(Member Member, List<ShownFind> Shown, int Score)> Rank(DateTime now) =>
        [.. members.Select(member => (Member: member, Shown: FindShown(member, now))).Select(static one => (one.Member, one.Shown, Score: one.Shown.Sum(static find => find.score)))
            .OrderBy(static one => one.Member.position).ThenByDescending(static one => one.Score)];

    /// <summary>Makes the places final once the week is over.</summary>
    public void CloseAt(DateTime now)
    {
        if (isClosed || now < end)
            return;
        foreach (var (index, (member, shown, _)) in Rank(end).Index())
            (member.position, member.finds) = (index + 1, shown);
        isClosed = true;
    }
}
