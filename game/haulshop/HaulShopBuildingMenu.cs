using Vantor.StateMachine;

namespace Vantor;

/// <summary>The haul shop's page. It shows one haul car at a time, which the player can buy, select for hauls or upgrade.</summary>
public partial class HaulShopBuildingMenu : BaseUpgradeBuildingMenu, IRestorableSelection
{
    const float KeysAnimationSeconds = 0.8f, MaxKeysSwingDegrees = 24;

    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimeStatus = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> runtimeWallet = new();
    public AddressableScriptableReference<RuntimeOneTimeNotificationsScriptable> runtimeNotifications = new();

    /// <summary>The 3D room behind this page. It shows the cars.</summary>
    public HaulShopController haulShopController = null!;

    /// <summary>Buttons that show the previous and the next car.</summary>
    public Button leftButton = null!, rightButton = null!;
    public UICarCell carCell = null!;

    /// <summary>The panel that describes the car which is shown.</summary>
    public CanvasGroup carPanel = null!;

    /// <summary>Picture of car keys that fly into a car when the player has bought it.</summary>
    public SceneObject carKeys = null!;
    public PlayAudioData buySound = new() { audioClip = AudioList.HAULSHOP_HORN };
    public PlayAudioData upgradeSound = new() { audioClip = AudioList.HAULSHOP_SLOT };

    /// <summary>One part of the page for each state that a car can have. Only the part for the state of the current car is visible.</summary>
    public readonly StateMachineController<HaulShopCarState, HaulShopStateBase> stateMachineHaulShop = new();

    readonly SingleTaskRunner requests = new();
    readonly Listeners listeners = new();
    bool isInitialized;

    public PlayerHaulShopData haulShopData => haulShopController.haulShopData;

    /// <summary>All haul cars, including those that the player hasn't bought yet.</summary>
    public List<CarData> carSaveList => haulShopData.ownedHaulCars;

    public PlayerStatusData PlayerStatus => runtimeStatus.Value.Data;

    /// <summary>The car that is shown now. The player may have selected another one for hauls.</summary>
    public CarData CurrentCar => carSaveList[haulShopController.scrollCars.NormalizedIndex];

    /// <summary>The index of the car that is shown now; null while the page loads.</summary>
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

    /// <summary>Connects the page with the room and its cars when the page is filled for the first time. Later calls do nothing.</summary>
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

        // the player can now look at all cars, so the badge on the building needn't announce them any more
        UpdateHaulNotification();
    }

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => RefreshAfterDataChange());

    /// <summary>Updates the page when the player's data has changed, for example because a car that was paid with real money has been delivered.</summary>
    void RefreshAfterDataChange()
    {
        // a request of this page that is still running updates the page when it ends
        if (isInitialized && !requests.IsBusy)
            RefreshStates();
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();

        // the room with the cars may have been destroyed before this page
        haulShopController.scrollCars.NullIfDestroyed()?.OnIndexChange.Remove(OnSelectedCarChange);
    }

    /// <summary>Marks all cars that the player can buy or upgrade as seen, so that the badge in the city no longer announces them.</summary>
    void UpdateHaulNotification()
    {
        var seenCarIds = runtimeNotifications.Value.Data.haulCars;
        var wallet = runtimeWallet.Value.Data;
        foreach (var car in carSaveList)
        {
            var isSeen = seenCarIds.Contains(car.haulShopCarConfigId);
            if (!isSeen && haulShopData.CanBuyCarOrUpgrade(car, wallet, PlayerStatus))
                seenCarIds.Add(car.haulShopCarConfigId);
        }
    }

    /// <summary>Called when another car drives to the turntable. The panel disappears, and describes this car as soon as the player sees it.</summary>
    public void OnSelectedCarChange(int index)
    {
        const float fadeSeconds = 0.12f, secondsUntilCarIsVisible = 0.6f;
        var secondsUntilStart = haulShopController.scrollCars.IsTurningCar ? CarScrollObjects.SecondsBeforeStart : 0;
        World.Tweens.Kill(carPanel);
        carPanel.CatchesTouches = false;
        carPanel.TweenAlpha(0, fadeSeconds).OnEnd = () =>
        {
            RefreshStates();
            carPanel.TweenAlpha(1, fadeSeconds, delay: secondsUntilStart + secondsUntilCarIsVisible).OnEnd = () => carPanel.CatchesTouches = true;
        };
    }

    /// <summary>Shows what the player can do with the current car. If the player can't buy it yet, the room gets darker.</summary>
    public void RefreshStates()
    {
        // shows the row of buttons that fits the current car, and hides the others
        foreach (var (carState, buttonRow) in stateMachineHaulShop.GetDictionary())
        {
            var fitsCurrentCar = buttonRow.CheckIsValidState();
            if (fitsCurrentCar)
            {
                stateMachineHaulShop.SetState(carState);
                break;
            }
        }

        var isCarBlocked = stateMachineHaulShop.currentStateKey == HaulShopCarState.Blocked;
        haulShopController.AreLampsOn = !isCarBlocked;
    }

    /// <summary>Selects a car for the next hauls. The car flashes its headlights.</summary>
    public Task SetDefaultHaulCar(CarData car) => RunRequest(async () =>
    {
        await haulShopData.SetDefaultHaulCar(car);
        haulShopController.FlashHeadlights();
    });

    /// <summary>Buys a car and selects it for the next hauls.</summary>
    public Task PurchaseHaulCar(CarData car) => RunRequest(async () =>
    {
        await haulShopData.PurchaseHaulCar(car);
        await SelectNewCar(car);
    });

    /// <summary>Selects a car that the player has already paid for with real money.</summary>
    public Task SelectBoughtCar(CarData car) => RunRequest(() => SelectNewCar(car));

    /// <summary>Selects a newly bought car for the next hauls, and celebrates it with its horn, its headlights, confetti and its keys.</summary>
    async Task SelectNewCar(CarData car)
    {
        await haulShopData.SetDefaultHaulCar(car);
        Send(new TriggerAudio(buySound));
        haulShopController.CelebrateNewCar();
        PlayKeysAnimation();
    }

    /// <summary>Lets the keys fly into the car's cab.</summary>
    void PlayKeysAnimation()
    {
        carKeys.SetActive(true);
        World.Tweens.Kill(carKeys);
        carKeys.Rect!.AnchoredPosition = keysPosition;
        var start = carKeys.Position;
        var end = World.Cameras.WorldToScreen(cabPosition) with { Z = 0 };
        var animation = carKeys.TweenValue(static () => 0f, 1, progress => MoveKeys(progress, start, end), KeysAnimationSeconds, Ease.Linear);
        animation.OnEnd = () => carKeys.SetActive(false);
    }

    /// <summary>Sets the place, the size and the angle of the keys at one moment of their animation.</summary>
    /// <param name="progress">0 at the start of the animation, 1 at its end.</param>
    void MoveKeys(float progress, Vector3 start, Vector3 end)
    {
        // the keys grow in the first quarter of their flight
        const float growFraction = 0.25f, sizeInCab = 0.2f;
        var growingScale = Ease.BackOut.GetProgress(MathF.Min(1, progress / growFraction));
        carKeys.Position = Vector3.Lerp(start, end, progress);
        carKeys.LocalScale = new(growingScale * Maths.Lerp(1, sizeInCab, progress));

        // the keys swing to both sides twice, a little less the second time
        const float swingCount = 2;
        var swingDegrees = MaxKeysSwingDegrees * MathF.Sin(progress * MathF.PI * 2 * swingCount);
        carKeys.LocalEulerAngles = new(0, 0, swingDegrees * (1 - progress));
    }

    /// <summary>Buys the next upgrade of a car, which gives it more slots for items.</summary>
    public Task PurchaseHaulCarSlot(CarData car) => RunRequest(async () =>
    {
        await haulShopData.PurchaseHaulCarSlot(car);
        Send(new TriggerAudio(upgradeSound));
        carCell.PlayUpgradeAnimation();
        haulShopController.FlashHeadlights(hopHeight: 0.3f);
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
        /// <summary>The car is already selected for the next hauls. The player can upgrade it.</summary>
        Selected = 0,

        /// <summary>The player owns the car, and can select or upgrade it.</summary>
        Unselected = 1,

        /// <summary>The player's level is too low to buy the car.</summary>
        Blocked = 2,

        /// <summary>The player can buy the car.</summary>
        Buy = 3,
    }
}
