namespace Vantor;

/// <summary>Adds names to <see cref="GameData"/> for the data of the buildings in which the player trades.</summary>
public static class TradingGameData
{
    extension(GameData)
    {
        /// <summary>The player's pawnshop as the server last sent it.</summary>
        public static RuntimePawnshopData Pawnshop => GameData.Get<RuntimePawnshopScriptable>().Data;

        /// <summary>The player's flea market as the server last sent it.</summary>
        public static RuntimeFleaMarketData FleaMarket => GameData.Get<RuntimeFleaMarketScriptable>().Data;

        /// <summary>The player's deals in the global market, and the deal that is open on the page.</summary>
        public static GlobalMarketData GlobalMarket => GameData.Get<RuntimeGlobalMarketScriptable>().Data;
    }
}
