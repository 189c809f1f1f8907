namespace Vantor;

/// <summary>The parts of the player's game state that a server response can update.</summary>
public enum GameUpdateType
{
    Wallet = 0,
    Inventory = 1,
    Status = 2,
    ServerTime = 3,
    HaulShop = 4,
    Extras = 5,
    AdControl = 6,
    MysteryBox = 7,
    Mission = 8,
    Skins = 9,
    ChangedAuctions = 10,
    Buffs = 11,
    Tasks = 12,
    SeasonPass = 13,
    Surveys = 14,
    DailyTasks = 15,
    BigTasks = 16,
}
