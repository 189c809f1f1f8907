namespace Vantor;

public static class PawnshopGameData
{
    extension(GameData)
    {
        /// <summary>The player's pawnshop as the server last sent it.</summary>
        public static RuntimePawnshopData Pawnshop => GameData.Get<RuntimePawnshopScriptable>().Data;
    }
}
