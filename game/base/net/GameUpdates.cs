using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>How one block of an answer finds its way into the player record.</summary>
public interface IGameUpdateData
{
    bool IsIn(GameResponseBase response);

    /// <summary>Tells of the differences, before they are taken over.</summary>
    void CheckChanges(GameResponseBase response);

    void Update(GameResponseBase response);
}

/// <param name="find">The block in an answer; null when the answer has none.</param>
public sealed class GameUpdate<T>(
    Func<GameResponseBase, T?> find,
    Action<PlayerData, T> update,
    Action<PlayerData, T, GameResponseBase>? checkChanges = null) : IGameUpdateData where T : class
{
    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    public bool IsIn(GameResponseBase response) => find(response) is not null;

    public void CheckChanges(GameResponseBase response) => checkChanges?.Invoke(Player, find(response)!, response);

    public void Update(GameResponseBase response) => update(Player, find(response)!);
}

/// <summary>The blocks that one part of the game takes over. Each part's are found by themselves.</summary>
public interface IGameUpdates
{
    Dictionary<GameUpdateType, IGameUpdateData> All { get; }
}

/// <summary>Blocks that take the place of what was there.</summary>
sealed class PlainUpdates : IGameUpdates
{
    public Dictionary<GameUpdateType, IGameUpdateData> All => new()
    {
        [ServerTime] = new GameUpdate<object>(static answer => answer.serverTime,
            static (_, time) => GameTimeController.SetServerCurrentTime((DateTime)time)),
        [HaulShop] = new GameUpdate<PlayerHaulShopData>(static answer => answer.playerHaulShop, static (player, shop) => player.playerHaulShop.UpdateValues(shop)),
        [Extras] = new GameUpdate<ExtrasData>(static answer => answer.extras, static (player, extras) => player.extras = extras),
        // the answer tells of the player's own skins, also during a visit
        [Skins] = new GameUpdate<PlayerSkinsData>(static answer => answer.playerSkins, static (player, skins) => player.playerSkins = skins),
        [ChangedAuctions] = new GameUpdate<List<AuctionData>>(static answer => answer.changedAuctionData,
            static (player, changed) => player.playerGameplayData.SetAuctionData(changed)),
        [Surveys] = new GameUpdate<PlayerSurveyData>(static answer => answer.playerSurveys, static (player, surveys) => player.playerSurveys = surveys),
    };
}
