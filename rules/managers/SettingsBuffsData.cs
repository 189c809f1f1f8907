namespace Vantor.SettingsData;

/// <summary>The managers that can be hired for a time, and the golden skins of vehicles.</summary>
public class SettingsBuffsData : BaseData
{
    public BaseManagerConfig pawnshopManager = new();
    public AssembleManagerConfig assembleManager = new();
    public AssembleGoldenSkinOffer assembleGoldenSkinOffer = new();
}

/// <summary>The offer of one manager.</summary>
public class BaseManagerConfig
{
    public string id = "";
    public string adLocation = "";

    /// <summary>The ways to hire.</summary>
    public ManagerConfig[] managers = [];
    public int automaticPopupShowAgainCooldownInMinutes;
    public FirstTimeFreeOptionConfig firstTimeFreeOptionConfig = new();

    /// <summary>All must hold.</summary>
    public RequirementData[] showWhen = [];

    /// <summary>He can be hired.</summary>
    [JsonIgnore] public bool IsManagerActive => Array.Exists(managers, static way => way.isActive);

    /// <summary>The way to hire him that is paid like this; an empty one when there is none.</summary>
    public ManagerConfig GetManagerConfigByType(CurrencyType currencyType, StoreData store) =>
        Array.Find(managers, way => store.GetProductByID(way.gameProductId)?.productCostType == currencyType) ?? new();
}

public class ManagerConfig
{
    public bool isActive;
    public string gameProductId = "";

    /// <summary>What the manager takes off a wait: 0.25 is 25 %.</summary>
    public float reductionPercentage;
    public int durationInMinutes;
}

/// <summary>The one free hire of a player who never had a manager.</summary>
public class FirstTimeFreeOptionConfig
{
    public bool isActive;

    /// <summary>Not taking it the first time ends it.</summary>
    public bool isFreeOnlyOnFirstTimeSeen;
    public int durationInMinutes;
}

/// <summary>One manager for each kind of vehicle.</summary>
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

    public AssembleGoldenSkinData? GetGoldenSkinData(FrameType assembleType) => Array.Find(goldenSkinDataList, one => one.assembleType == assembleType);
}

public class AssembleGoldenSkinData
{
    public FrameType assembleType = FrameType.NONE;
    public bool isActive;
    public string gameProductId = "";
    public float timeReductionPercentage;
}
