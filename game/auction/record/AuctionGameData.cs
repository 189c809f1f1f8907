namespace Vantor;

public static class AuctionGameData
{
    extension(GameData)
    {
        /// <summary>The state of the current auction, from its selection on the map until the return to the city.</summary>
        public static RuntimeGameplayData Gameplay => GameData.Get<RuntimeGameplayScriptable>().Data;

        /// <summary>The items that the player has won in an auction, and which of them are on the car.</summary>
        public static HaulData Haul => GameData.Get<RuntimeHaulScriptable>().Data;
    }
}
