namespace Vantor.Server;

/// <summary>Creates the made-up players. Their data depends only on the settings and on a number, and is the same on every machine.</summary>
public sealed class BotPlayerFactory(Settings settings)
{
    public const int RandomBotCount = 5000;
    const int RichestCount = 100;

    readonly BotPlayerSettings botSettings = settings.ReadServerData<BotPlayerSettings>("people");
    readonly LeagueBotSettings leagueBotSettings = LeagueBotSettings.ReadSettings(settings);

    /// <summary>Creates the players from the settings, who are the same for every real player.</summary>
    public BotPlayer[] CreateNeighbourBots() => [.. settings.ReadServerData<NeighbourBotData[]>("neighbours").Select(CreateNeighbour)];

    BotPlayer CreateNeighbour(NeighbourBotData neighbour)
    {
        var auctionsPerWeek = (int)Interpolate(botSettings.mostAuctions, neighbour.level);
        return new()
        {
            Id = neighbour.id,
            Username = neighbour.username,
            AvatarIndex = neighbour.avatarIndex,
            CitySkinIds = neighbour.skins,
            InitialLevel = neighbour.level,
            InitialNetworth = Interpolate(botSettings.networth, neighbour.level),
            AuctionsPerWeek = auctionsPerWeek,
            LeagueNetworth = GetLeagueNetworth(neighbour.level, auctionsPerWeek),
        };
    }

    /// <summary>Creates a random player.</summary>
    /// <param name="number">The number from which the player is calculated, starting at 0.</param>
    /// <param name="rank">The player's initial rank by net worth, starting at 1 for the richest.</param>
    public BotPlayer CreateRandomBot(int number, int rank)
    {
        var id = $"person_{number + 1}";
        var random = RandomExtensions.CreateSeededRandom(id);
        var namesAndFaces = number % 2 == 0 ? botSettings.women : botSettings.men;

        // the order in which the random numbers are drawn must not change, because the players would then be different
        var isRich = rank <= RichestCount;
        var level = isRich ? 50 + 10 * random.NextDouble() : CalculateLevel(rank);
        var auctionsPerWeek = DrawAuctionsPerWeek(level, random);
        var avatarIndex = random.Pick(namesAndFaces.faces);
        var networth = isRich
            ? GetNetworthOfRichest(rank)
            : Interpolate(botSettings.networth, level) * (0.85 + 0.3 * random.NextDouble());
        var yearsBeforeFirstDay = (isRich ? 3 : 0.5) + 6 * random.NextDouble();

        // the level and net worth of each player rise at a slightly different speed, so that players sometimes overtake each other
        var growthRate = isRich ? 0.02 + 0.04 * random.NextDouble() : 0.03 + 0.06 * random.NextDouble();

        return new()
        {
            Id = id,
            Username = CreateName(number / 2, namesAndFaces.names),
            AvatarIndex = avatarIndex,
            InitialLevel = level,
            InitialNetworth = networth,
            AuctionsPerWeek = auctionsPerWeek,
            LeagueNetworth = GetLeagueNetworth((int)level, auctionsPerWeek),
            YearsBeforeFirstDay = yearsBeforeFirstDay,
            GrowthRate = growthRate,
        };
    }

    /// <summary>Returns the initial level of a player who isn't one of the richest:
    /// from 1 for the last rank to nearly 59. Low levels are more frequent than high
    /// ones.</summary>
    static double CalculateLevel(int rank)
    {
        // from nearly 0 for the last rank to nearly 1 for the first one
        var position = (double)(RandomBotCount + 1 - rank) / RandomBotCount;
        return 1 + 58 * Math.Pow(position, 1.6);
    }

    /// <summary>Returns the initial net worth of one of the richest players. It is interpolated between logarithms, and then converted back.</summary>
    double GetNetworthOfRichest(int rank) => Math.Exp(Interpolate(botSettings.richest, rank, scale: Math.Log));

    int DrawAuctionsPerWeek(double level, Random random)
    {
        var fewest = Interpolate(botSettings.fewestAuctions, level);
        var most = Interpolate(botSettings.mostAuctions, level);
        return (int)Math.Round(fewest + (most - fewest) * random.NextDouble());
    }

    /// <summary>Returns a full name. It repeats only after all combinations of first names and surnames were used.</summary>
    string CreateName(int nameNumber, string[] firstNames)
    {
        var firstName = nameNumber % firstNames.Length;
        var surname = (nameNumber / firstNames.Length + firstName * 13) % botSettings.surnames.Length;
        return $"{firstNames[firstName]} {botSettings.surnames[surname]}";
    }

    /// <summary>Returns how much net worth a made-up player gets for being in a league division. The division depends on the player's level and number of
    /// auctions.</summary>
    long GetLeagueNetworth(int level, int auctionsPerWeek)
    {
        var highestDivision = Array.FindLast(leagueBotSettings.rivals, entry => entry.IncludesBot(level, auctionsPerWeek));
        if (highestDivision is null)
            return 0;

        return settings.Get<SettingsLeagueScriptable>().Data.GetDivisionByOrder(highestDivision.division)?.networth ?? 0;
    }

    /// <summary>Returns the value of a curve at this position, interpolated between the two nearest points. Beyond its ends, the curve is flat.</summary>
    /// <param name="scale">A function applied to positions and values before interpolating, such as a logarithm. The result isn't converted back.</param>
    static double Interpolate(CurvePoint[] points, double position, Func<double, double>? scale = null)
    {
        scale ??= static value => value;
        var nextIndex = Math.Clamp(points.Count(point => point.at < position), 1, points.Length - 1);
        var previousPoint = points[nextIndex - 1];
        var nextPoint = points[nextIndex];

        var (previousPosition, previousValue) = (scale(previousPoint.at), scale(previousPoint.value));
        var (nextPosition, nextValue) = (scale(nextPoint.at), scale(nextPoint.value));
        var fraction = Math.Clamp((scale(position) - previousPosition) / (nextPosition - previousPosition), 0, 1);
        return previousValue + fraction * (nextValue - previousValue);
    }

    /// <summary>The data from which made-up players are calculated. Any change to it would turn them into different players.</summary>
    public sealed class BotPlayerSettings
    {
        public BotNamesAndFaces women = new(), men = new();
        public string[] surnames = [];

        /// <summary>The net worth of the richest players, by rank.</summary>
        public CurvePoint[] richest = [];

        /// <summary>The net worth, and the lowest and highest number of auctions per week, for each player level.
        /// <see cref="networth"/> isn't used for the richest players.</summary>
        public CurvePoint[] networth = [], fewestAuctions = [], mostAuctions = [];
    }

    public sealed class BotNamesAndFaces
    {
        public int[] faces = [];
        public string[] names = [];
    }

    public sealed class CurvePoint
    {
        public double at, value;
    }

    public sealed class NeighbourBotData
    {
        public string id = "";
        public string username = "";
        public int avatarIndex;
        public int level;
        public string[] skins = [];
    }
}
