namespace Vantor.SettingsData;

/// <summary>The settings of all managers, who shorten the waiting times of a building, and of the offers for golden vehicles.</summary>
public class SettingsBuffsData : BaseData
{
    public BaseManagerConfig pawnshopManager = new();
    public AssembleManagerConfig assembleManager = new();
    public AssembleGoldenSkinOffer assembleGoldenSkinOffer = new();
}

/// <summary>The settings of one manager, whom the player can hire for a limited time.</summary>
public class BaseManagerConfig
{
    public string id = "";
    public string adLocation = "";

    /// <summary>The different options to hire the manager, each with its price and duration.</summary>
    public ManagerConfig[] managers = [];
    public int automaticPopupShowAgainCooldownInMinutes;
    public FirstTimeFreeOptionConfig firstTimeFreeOptionConfig = new();

    /// <summary>The requirements that the player must meet to see the offer to hire this manager.</summary>
    public RequirementData[] showWhen = [];

    /// <summary>True if at least one of the options for hiring this manager is active.</summary>
    [JsonIgnore]
    public bool IsManagerActive => Array.Exists(managers, static option => option.isActive);

    /// <summary>Returns the first option for hiring this manager that has a price in this currency. If there is none, returns an empty object.</summary>
    public ManagerConfig GetManagerConfigByType(CurrencyType currencyType, StoreData store) =>
        Array.Find(managers, option => store.GetProductByID(option.gameProductId)?.productCostType == currencyType) ?? new();
}

public class ManagerConfig
{
    public bool isActive;
    public string gameProductId = "";

    /// <summary>The discount on prices and waiting times. For example, 0.25 means 25 %.</summary>
    public float reductionPercentage;
    public int durationInMinutes;
}

/// <summary>The free offer for players who have never hired this manager.</summary>
public class FirstTimeFreeOptionConfig
{
    public bool isActive;

    /// <summary>True if the free offer disappears for good when the player doesn't accept it the first time.</summary>
    public bool isFreeOnlyOnFirstTimeSeen;
    public int durationInMinutes;
}

/// <summary>The settings of the managers that the player can hire for the vehicle halls, one for each kind of vehicle.</summary>
public class AssembleManagerConfig
{
    public BaseManagerConfig VEHICLE = new();
    public BaseManagerConfig AIRCRAFT = new();
    public BaseManagerConfig WATERCRAFT = new();

    public BaseManagerConfig? GetAssembleConfig(FrameType frameType) => frameType switch
    {
        FrameType.VEHICLE => VEHICLE,
        FrameType.AIRCRAFT => AIRCRAFT,
        FrameType.WATERCRAFT => WATERCRAFT,
        _ => null,
    };
}

public class AssembleGoldenSkinOffer
{
    public AssembleGoldenSkinData[] goldenSkinDataList = [];

    public AssembleGoldenSkinData? GetGoldenSkinData(FrameType assembleType) => Array.Find(goldenSkinDataList, offer => offer.assembleType == assembleType);
}

public class AssembleGoldenSkinData
{
    public FrameType assembleType = FrameType.NONE;
    public bool isActive;
    public string gameProductId = "";
    public float timeReductionPercentage;
}
