namespace Vantor.SettingsData;

/// <summary>The settings of all managers, who can be hired for a limited time, and of golden skins for vehicles.</summary>
public class SettingsBuffsData : BaseData
{
    public BaseManagerConfig pawnshopManager = new();
    public AssembleManagerConfig assembleManager = new();
    public AssembleGoldenSkinOffer assembleGoldenSkinOffer = new();
}

/// <summary>The offer to hire one manager.</summary>
public class BaseManagerConfig
{
    public string id = "";
    public string adLocation = "";

    /// <summary>The different ways to hire the manager, each with its price and duration.</summary>
    public ManagerConfig[] managers = [];
    public int automaticPopupShowAgainCooldownInMinutes;
    public FirstTimeFreeOptionConfig firstTimeFreeOptionConfig = new();

    /// <summary>The requirements for showing the offer. All of them must be met.</summary>
    public RequirementData[] showWhen = [];

    /// <summary>True if the manager can be hired.</summary>
    [JsonIgnore] public bool IsManagerActive => Array.Exists(managers, static way => way.isActive);

    /// <summary>Returns the way to hire the manager that is paid in this currency, or an empty one if there is none.</summary>
    public ManagerConfig GetManagerConfigByType(CurrencyType currencyType, StoreData store) =>
        Array.Find(managers, way => store.GetProductByID(way.gameProductId)?.productCostType == currencyType) ?? new();
}

public class ManagerConfig
{
    public bool isActive;
    public string gameProductId = "";

    /// <summary>The discount on prices and waiting times. 0.25 is 25 %.</summary>
    public float reductionPercentage;
    public int durationInMinutes;
}

/// <summary>The free offer for players who have never hired this manager.</summary>
public class FirstTimeFreeOptionConfig
{
    public bool isActive;

    /// <summary>True if the player can use the free offer only when it appears for the first time.</summary>
    public bool isFreeOnlyOnFirstTimeSeen;
    public int durationInMinutes;
}

/// <summary>The managers of the assembly buildings, one for each kind of vehicle.</summary>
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
