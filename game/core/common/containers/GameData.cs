namespace Vantor;

/// <summary>
/// Returns data containers by their type, for types that have only one container. The data that most features use has a name of its own here.
/// Other folders add the names of their own data, such as <c>GameData.City</c>.
/// </summary>
public static class GameData
{
    /// <summary>The player's record as the server last sent it, with the changes that the client has made since.</summary>
    public static PlayerData Player => Get<RuntimePlayerDataScriptable>().Data;

    /// <summary>The player's currencies, power-ups and materials.</summary>
    public static PlayerWalletData Wallet => Player.playerWallet;

    /// <summary>The player's level and experience.</summary>
    public static PlayerStatusData PlayerStatus => Player.playerStatus;

    /// <summary>The items in the player's storage.</summary>
    public static PlayerInventoryData Inventory => Player.playerInventory;

    /// <summary>The record of the player's buildings and lots.</summary>
    public static PlayerCityData PlayerCity => Player.currentCity;

    /// <summary>The player's preferences.</summary>
    public static PlayerConfigs PlayerConfigs => Player.playerConfigs;

    /// <summary>Which page and which popups are open.</summary>
    public static PagesData Pages => Get<RuntimePagesScriptable>().Data;

    /// <summary>The locks that keep touches away from the 3D world.</summary>
    public static InputStateData InputState => Get<RuntimeInputStateScriptable>().Data;

    /// <summary>The settings of all kinds of items.</summary>
    public static DatabaseItemsScriptable Items => Get<DatabaseItemsScriptable>();

    public static EconomyConfigData EconomySettings => Get<SettingsEconomyConfigScriptable>().Data;

    public static TutorialsConfigData TutorialSettings => Get<SettingsTutorialsConfigScriptable>().Data;

    public static CollectionsData CollectionSettings => Get<SettingsCollectionsScriptable>().Data;

    /// <summary>The chapters of missions, and the rewards for them.</summary>
    public static SettingsMissionsData MissionSettings => Get<SettingsMissionsScriptable>().Data;

    public static IAPStoreData StoreSettings => Get<SettingsIAPStoreScriptable>().Data;

    public static MapGameplayPinsData MapPinSettings => Get<SettingsMapGameplayPinsScriptable>().Data;

    public static T Get<T>() where T : BaseScriptableObject => ScriptableObjectsLocatorManager.Instance.GetScriptable<T>();
}
