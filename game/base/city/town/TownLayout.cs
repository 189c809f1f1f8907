namespace Vantor;

/// <summary>The plan of the city. Each letter is the example building on a lot, and each group of four letters is a block.</summary>
static class TownLayout
{
    /// <summary>Metres between the centres of two neighbouring blocks, including the road.</summary>
    public const float BlockSpacing = 36;

    public const int Columns = 5, Rows = 4;

    // four lots per block: north-west, north-east, south-west, south-east
    static readonly string[] blocks =
    [
        "hHcW", "TPsD", "aAhT", "CFhc", "gwWw",
        "cshT", "****", "MMKp", "AhTB", "cHhc",
        "TBph", "DshA", "ffff", "THCa", "Whwg",
        "hcgH", "FhcT", "bAsh", "cPTh", "Gchn",
    ];

    static readonly Dictionary<char, (string Model, string Skin)> buildings = new()
    {
        ['h'] = ("town_house", ""),
        ['H'] = ("town_house", "sage"),
        ['T'] = ("town_house", "rose"),
        ['B'] = ("town_house", "sand"),
        ['c'] = ("cottage", ""),
        ['C'] = ("cottage", "blue"),
        ['n'] = ("cottage", "green"),
        ['s'] = ("corner_shop", ""),
        ['b'] = ("corner_shop", "mint"),
        ['a'] = ("apartments", ""),
        ['A'] = ("apartments", "coral"),
        ['W'] = ("warehouse", ""),
        ['w'] = ("warehouse", "green"),
        ['P'] = ("pawn_shop", ""),
        ['D'] = ("diner", ""),
        ['F'] = ("fire_station", ""),
        ['K'] = ("bakery", ""),
        ['p'] = ("cinema", ""),
        ['g'] = ("greenhouse", ""),
        ['G'] = ("gas_station", ""),
    };

    public static string GetBlockCode(int column, int row) => blocks[row * Columns + column];

    /// <summary>Returns whether the block is a park or a square, without houses.</summary>
    public static bool IsParkOrSquare(int column, int row) => GetBlockCode(column, row) is "****" or "ffff";

    public static (string Model, string Skin)? FindBuilding(char letter) => buildings.TryGetValue(letter, out var found) ? found : null;
}
