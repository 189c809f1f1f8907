namespace Vantor.SettingsData;

/// <summary>One auction that a pin can start.</summary>
public class SettingsAuctionData : BaseData
{
    /// <summary>One of them is drawn.</summary>
    public List<string> sceneIds = [];

    /// <summary>The money with which to come.</summary>
    public int suggestPrice;
    public int minSuggestPrice;
    public int maxSuggestPrice;
    public int baseExperience;
    public RequirementData[] playableWhen = [];
    public GameplayType gameplayType;
    public SettingsGuessThePriceData? guessThePrice;
    public SettingsDutchData? dutch;

    /// <summary>What is drawn, one entry for each step of levels.</summary>
    public List<SettingsPoolSpawnData> defaultPoolSpawn = [];
    public List<SettingsExtraPoolSpawnData> extraPoolSpawn = [];

    /// <summary>What to enter costs, by the number of entries.</summary>
    public AuctionEntryCostsData[] entrances = [];
    public float cooldownMins;
    public int maxTrashItems;
    public float ratioOfBoxedItems;
    public int unitAmount;
    public List<SettingsUnitOverrideData> unitOverride = [];
    public FTUEPreset? ftueBiddingConfig;
    public ItemStateProbability itemState = new();

    /// <summary>A quick look takes the place of the inspection.</summary>
    public bool sneakPeek;
}
