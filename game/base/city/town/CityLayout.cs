namespace Vantor;

/// <summary>
/// The plan of the city, which consists of blocks with four lots each. In the example city, a letter for each lot says which building stands there.
/// </summary>
static class CityLayout
{
    /// <summary>The distance in metres between the centres of two neighbouring blocks.</summary>
    public const float MetresBetweenBlockCentres = 36;

    public const int ColumnCount = 5, RowCount = 4;

    /// <summary>The block on which the player's storage stands.</summary>
    public static readonly (int Column, int Row) StorageBlock = (2, 3);

    /// <summary>The codes of the two blocks without lots: the park and the central square.</summary>
    public const string Park = "****", Square = "ffff";

    /// <summary>The letter of the museum, which covers two lots.</summary>
    public const char Museum = 'M';

    // a code for each block: the letters of its buildings in the north-west, north-east, south-west and south-east
    static readonly string[] blocks =
    [
        "hHcW", "TPsD", "aAhT", "CFhc", "gwWw",
        "cshT", Park, "MMKp", "AhTB", "cHhc",
        "TBph", "DshA", Square, "THCa", "Whwg",
        "hcgH", "FhcT", "bAsh", "cPTh", "Gchn",
    ];

    static readonly Dictionary<char, (string Model, string Skin)> buildingsByCode = new()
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

    /// <summary>Returns a letter for each of the block's four lots, or the code of the park or the square.</summary>
    public static string GetBuildingCodesOfBlock(int column, int row) => blocks[row * ColumnCount + column];

    /// <summary>Returns whether the block is the park or the central square. All other blocks have four lots.</summary>
    public static bool IsParkOrSquare(int column, int row) => GetBuildingCodesOfBlock(column, row) is Park or Square;

    /// <summary>Returns the model and the skin of a building. Null if the letter stands for no building.</summary>
    public static (string Model, string Skin)? FindBuildingModel(char buildingCode) =>
        buildingsByCode.TryGetValue(buildingCode, out var found) ? found : null;
}
