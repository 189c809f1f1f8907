namespace Bench;

/// <summary>Reads the game's settings, and calculates values from them that many figures use.</summary>
static class BenchmarkSettings
{
    static readonly Lazy<Settings> settings = new(ReadSettings);

    /// <summary>The game's settings, read once and shared by most figures.</summary>
    public static Settings Settings => settings.Value;

    /// <summary>Reads all settings again, for figures that have their own.</summary>
    public static Settings ReadSettings()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        return settings;
    }

    extension(Settings settings)
    {
        /// <summary>Returns the coins that a player of this level earns in an average auction. Many prices and rewards are compared with it.</summary>
        public double GetAuctionProfit(int level) =>
            AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(), level);

        /// <summary>Returns how many coins one gem is worth for a player of this level.</summary>
        public double GetGemValue(int level) => AuctionProfitEstimator.EstimateCoinValueOfGem(settings.Get<DatabaseAuctionsScriptable>(), level);
    }
}
