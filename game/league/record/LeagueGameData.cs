namespace Vantor;

public static class LeagueGameData
{
    extension(GameData)
    {
        /// <summary>The state of the league as the server last sent it, and values calculated from it.</summary>
        public static RuntimeLeagueData League => GameData.Get<RuntimeLeagueScriptable>().Data;
    }
}
