using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>Applies one type of game-state block to the player's data.</summary>
public interface IGameUpdateData
{
    bool IsIn(GameResponseBase response);

    /// <summary>Sends events about the differences to the current data, before the block is applied.</summary>
    void CheckChanges(GameResponseBase response);

    void Update(GameResponseBase response);
}

/// <param name="find">Returns the block of a response, or null if the response doesn't contain it.</param>
public sealed class GameUpdate<T>(
    Func<GameResponseBase, T?> find,
    Action<PlayerData, T> update,
    Action<PlayerData, T, GameResponseBase>? checkChanges = null) : IGameUpdateData where T : class
{
    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    public bool IsIn(GameResponseBase response) => find(response) is not null;

    public void CheckChanges(GameResponseBase response) => checkChanges?.Invoke(Player, find(response)!, response);

    public void Update(GameResponseBase response) => update(Player, find(response)!);
}

/// <summary>The game-state blocks that one part of the game handles. Implementations are found by reflection.</summary>
public interface IGameUpdates
{
    Dictionary<GameUpdateType, IGameUpdateData> All { get; }
}

/// <summary>Blocks that simply replace the old data.</summary>
sealed class CommonGameUpdates : IGameUpdates
{
    public Dictionary<GameUpdateType, IGameUpdateData> All => new()
    {
        [ServerTime] = new GameUpdate<object>(static answer => answer.serverTime,
            static (_, time) => GameTimeController.SetServerCurrentTime((DateTime)time)),
        [HaulShop] = new GameUpdate<PlayerHaulShopData>(static answer => answer.playerHaulShop,
            static (player, shop) => player.playerHaulShop.UpdateValues(shop)),
        [Extras] = new GameUpdate<ExtrasData>(static answer => answer.extras, static (player, extras) => player.extras = extras),
        // even during a visit to another city, the response contains the player's own skins
        [Skins] = new GameUpdate<PlayerSkinsData>(static answer => answer.playerSkins, static (player, skins) => player.playerSkins = skins),
        [ChangedAuctions] = new GameUpdate<List<AuctionData>>(static answer => answer.changedAuctionData,
            static (player, changed) => player.playerGameplayData.SetAuctionData(changed)),
        [Surveys] = new GameUpdate<PlayerSurveyData>(static answer => answer.playerSurveys, static (player, surveys) => player.playerSurveys = surveys),
    };
}
