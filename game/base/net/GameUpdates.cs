using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>Updates one part of the player's game state, such as the wallet, with the data of a server response.</summary>
public interface IGameUpdateData
{
    /// <summary>Returns whether the response contains data for this part.</summary>
    bool CanUpdateFrom(GameResponseBase response);

    /// <summary>Sends events about the changes, before <see cref="Update" /> applies them.</summary>
    void CheckChanges(GameResponseBase response);

    /// <summary>Replaces the player's data with that in the response.</summary>
    void Update(GameResponseBase response);
}

/// <summary>Updates one part of the game state with the given functions.</summary>
/// <param name="getData">Returns the data for this part of the game state, or null if the response doesn't contain it.</param>
/// <param name="update">Replaces the player's data with the new one.</param>
/// <param name="sendChangeEvents">Compares the player's data with the new one, and sends events about the changes. Called before the update.</param>
public sealed class GameStateUpdater<T>(
    Func<GameResponseBase, T?> getData,
    Action<PlayerData, T> update,
    Action<PlayerData, T, GameResponseBase>? sendChangeEvents = null) : IGameUpdateData where T : class
{
    public bool CanUpdateFrom(GameResponseBase response) => getData(response) is not null;

    public void CheckChanges(GameResponseBase response) => sendChangeEvents?.Invoke(GameData.Player, getData(response)!, response);

    public void Update(GameResponseBase response) => update(GameData.Player, getData(response)!);
}

/// <summary>The parts of the player's game state that one feature updates. Implementations are found by reflection.</summary>
public interface IGameStateUpdateProvider
{
    Dictionary<GameUpdateType, IGameUpdateData> StateUpdatersByType { get; }
}

/// <summary>Updates that simply replace the player's old data.</summary>
sealed class CommonStateUpdateProvider : IGameStateUpdateProvider
{
    public Dictionary<GameUpdateType, IGameUpdateData> StateUpdatersByType => new()
    {
        [ServerTime] = new GameStateUpdater<object>(static answer => answer.serverTime,
            static (_, time) => GameTimeController.SetServerCurrentTime((DateTime)time)),
        [HaulShop] = new GameStateUpdater<PlayerHaulShopData>(static answer => answer.playerHaulShop,
            static (player, shop) => player.playerHaulShop.UpdateValues(shop)),
        [Extras] = new GameStateUpdater<ExtrasData>(static answer => answer.extras, static (player, extras) => player.extras = extras),
        [Skins] = new GameStateUpdater<PlayerSkinsData>(static answer => answer.playerSkins,
            // these are always the player's own skins, even during a visit to another city
            static (player, skins) => player.playerSkins = skins),
        [ChangedAuctions] = new GameStateUpdater<List<AuctionData>>(static answer => answer.changedAuctionData,
            static (player, changed) => player.playerGameplayData.SetAuctionData(changed)),
        [Surveys] = new GameStateUpdater<PlayerSurveyData>(static answer => answer.playerSurveys, static (player, surveys) => player.playerSurveys = surveys),
    };
}
