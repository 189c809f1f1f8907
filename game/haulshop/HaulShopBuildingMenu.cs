using Vantor.StateMachine;

namespace Vantor;

/// <summary>The haul shop's page. It shows one haul car at a time, which the player can buy, select for hauls or upgrade.</summary>
public partial class HaulShopBuildingMenu : BaseUpgradeBuildingMenu, IRestorableSelection
{
    const float KeysAnimationSeconds = 1.7f;

    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimeStatus = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> runtimeWallet = new();
    public AddressableScriptableReference<RuntimeOneTimeNotificationsScriptable> runtimeNotifications = new();
    public HaulShopController haulShopController = null!;
    public Button leftButton = null!, rightButton = null!;
    public UICarCell carCell = null!;

    /// <summary>Picture of car keys that swing in front of a car when the player has bought it.</summary>
    public SceneObject carKeys = null!;
    public PlayAudioData buySound = new() { audioClip = AudioList.HAULSHOP_HORN };
    public PlayAudioData upgradeSound = new() { audioClip = AudioList.HAULSHOP_SLOT };

    public readonly StateMachineController<HaulShopCarState, HaulShopStateBase> stateMachineHaulShop = new();

    readonly SingleTaskRunner requests = new();
    readonly Listeners listeners = new();
    bool isInitialized;

    public PlayerHaulShopData haulShopData => haulShopController.haulShopData;

    public List<CarData> carSaveList => haulShopData.ownedHaulCars;

    public PlayerStatusData PlayerStatus => runtimeStatus.Value.Data;

    public CarData CurrentCar => carSaveList[haulShopController.scrollCars.NormalizedIndex];

    public int? SelectionIndex => isInitialized ? haulShopController.scrollCars.NormalizedIndex : null;

    public override async Task Load()
    {
        await haulShopController.LoadHaul();
        await haulShopController.FillCars();
    }

    public override void FillMenu()
    {
        base.FillMenu();
        Initialize();
        RefreshStates();
    }

    public void RestoreSelection(int index) => haulShopController.scrollCars.JumpTo(index).Forget();

    public void Initialize()
    {
        if (isInitialized)
            return;

        isInitialized = true;
        var cars = haulShopController.scrollCars;
        leftButton.Clicked.Add(cars.Previous);
        rightButton.Clicked.Add(cars.Next);
        cars.OnIndexChange.Add(OnSelectedCarChange);
        foreach (var state in stateMachineHaulShop.GetDictionary().Values)
            state.Initialize(this);
        UpdateHaulNotification();
    }

    /// <summary>Updates the page when the player's data has changed, for example because a car that was paid with real money has been delivered.</summary>
    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ =>
    {
        if (isInitialized && !requests.IsBusy)
            RefreshStates();
    });

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        haulShopController.scrollCars.NullIfDestroyed()?.OnIndexChange.Remove(OnSelectedCarChange);
    }

    /// <summary>Marks all cars that the player can buy or upgrade as seen, so that the badge on the haul shop doesn't announce them again.</summary>
    void UpdateHaulNotification()
    {
        var seen = runtimeNotifications.Value.Data.haulCars;
        var wallet = runtimeWallet.Value.Data;
        foreach (var car in carSaveList)
            if (!seen.Contains(car.haulShopCarConfigId) && haulShopData.CanBuyCarOrUpgrade(car, wallet, PlayerStatus))
                seen.Add(car.haulShopCarConfigId);
    }

    public void OnSelectedCarChange(int index) => RefreshStates();

    public void RefreshStates()
    {
        foreach (var (key, state) in stateMachineHaulShop.GetDictionary())
            if (state.CheckIsValidState())
            {
                stateMachineHaulShop.SetState(key);
                break;
            }
        haulShopController.AreLampsOn = stateMachineHaulShop.currentStateKey != HaulShopCarState.Blocked;
    }

    public Task SetDefaultHaulCar(CarData car) => RunRequest(() => haulShopData.SetDefaultHaulCar(car));

    /// <summary>Buys a car and selects it for the next hauls.</summary>
    public Task PurchaseHaulCar(CarData car) => RunRequest(async () =>
    {
        await haulShopData.PurchaseHaulCar(car);
        await SelectCar(car);
    });

    /// <summary>Selects a car that the player has already paid for with real money.</summary>
    public Task SelectBoughtCar(CarData car) => RunRequest(() => SelectCar(car));

    async Task SelectCar(CarData car)
    {
        await haulShopData.SetDefaultHaulCar(car);
        Send(new TriggerAudio(buySound));
        haulShopController.FlashHeadlights();
        PlayKeysAnimation();
    }

    void PlayKeysAnimation()
    {
        carKeys.SetActive(true);
        carKeys.TweenValue(static () => 0f, 1, progress =>
        {
            carKeys.LocalScale = new(Ease.BackOut.GetProgress(MathF.Min(1, progress * 4)) * MathF.Min(1, (1 - progress) * 8));
            carKeys.LocalEulerAngles = new(0, 0, 24 * MathF.Sin(progress * MathF.PI * 6) * (1 - progress));
        }, KeysAnimationSeconds, Ease.Linear).OnEnd = () => carKeys.SetActive(false);
    }

    public Task PurchaseHaulCarSlot(CarData car) => RunRequest(async () =>
    {
        await haulShopData.PurchaseHaulCarSlot(car);
        Send(new TriggerAudio(upgradeSound));
        carCell.PlayUpgradeAnimation();
    });

    /// <summary>
    /// Runs a request and updates the page. Ignores further calls until the request has ended, so that a double tap doesn't also buy the next upgrade.
    /// </summary>
    Task RunRequest(Func<Task> request) => requests.RunUnlessBusy(async () =>
    {
        await request();
        if (!IsDestroyed)
            RefreshStates();
    });

    /// <summary>What the player can do with the car that is shown.</summary>
    public enum HaulShopCarState
    {
        Selected = 0,
        Unselected = 1,
        Blocked = 2,
        Buy = 3,
    }
}
