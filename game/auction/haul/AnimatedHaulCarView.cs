namespace Vantor;

/// <summary>Animates the player's selected car during the haul: it arrives, is loaded and drives off.</summary>
public partial class AnimatedHaulCarView : Component
{
    const float SecondsToEngine = 2;

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptableReference = new();
    public SceneObject carParent = null!;

    /// <summary>The car and everything around it; hidden until the haul begins.</summary>
    public SceneObject scenery = null!;

    public PlayAudioData carArriveSound = new() { audioClip = AudioList.HAUL_TRUCK_ARRIVE };
    public PlayAudioData carEngineLoopSound = new() { audioClip = AudioList.HAUL_TRUCK_ENGINE_LOOP, audioType = AudioType.AMBIENCE };
    public PlayAudioData carLeavingSound = new() { audioClip = AudioList.HAUL_TRUCK_LEAVE };

    internal HaulCamera carCamera = null!;

    readonly Listeners listeners = new();
    AddressableInstanceAsset? carAddressableAsset;
    HaulCarModel? model;
    string loadedCarId = "";
    bool hasLeft;

    public Animator? carAnimator { get; private set; }

    /// <summary>The task that loads the model of the current car.</summary>
    public Task loadCarTask { get; private set; } = Task.CompletedTask;

    protected override void OnCreated() => Begin().Forget();

    async Task Begin()
    {
        await DoLoadCar();
        if (!IsDestroyed)
            listeners.Add<TriggerStopCarSound>(StopCarEngine);
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // nothing else stops the engine's sound if the game is restarted now
        StopEngine();
        UnloadCar();
    }

    public Task DoLoadCar() => loadCarTask = LoadCar();

    public async Task LoadCar()
    {
        if (playerHaulShopScriptableReference.Value.Data.GetCarSelected() is not { } car)
            return;
        loadedCarId = car.haulShopCarConfigId;
        var asset = carAddressableAsset = car.AddressableCarHaul.SetParent(carParent);
        var made = await asset.Load();
        if (made is null || carAddressableAsset != asset)
            return;
        model = made.Get<HaulCarModel>();
        if (model is not null)
        {
            model.Slots = car.MaxSlots + playerHaulShopScriptableReference.Value.Data.BucketSlots + HaulShopExtensions.DealerSlots;
            UpdateTrailer();
        }
        carAnimator = made.Get<Animator>();
    }

    /// <summary>Shows the trailer if the car has extra slots, or hides it.</summary>
    public void UpdateTrailer()
    {
        if (model is null)
            return;
        carCamera.CarLength = model.View.Model.Bounds.Size.Z + 0.8f;
        carCamera.FitTrailer(model.ShowTrailer(playerHaulShopScriptableReference.Value.Data.HasBucket));
    }

    /// <summary>Loads the selected car if another one is shown.</summary>
    /// <returns>True if the car was replaced.</returns>
    public async Task<bool> ReloadIfChanged()
    {
        await loadCarTask;
        if (IsDestroyed || loadedCarId == playerHaulShopScriptableReference.Value.Data.defaultHaulCar)
            return false;
        UnloadCar();
        await DoLoadCar();
        return !IsDestroyed;
    }

    public void UnloadCar()
    {
        (carAnimator, model) = (null, null);
        carAddressableAsset?.Release();
        carAddressableAsset = null;
    }

    public void ActivateScenery()
    {
        if (scenery.ActiveSelf)
            return;
        scenery.SetActive(true);
        // removes the lids of the units, because the camera now looks over their roofs
        foreach (var lid in World.Scenes.FindAll<ModelView>().FindAll(static view => view.ModelName == AuctionPlaces.LidModel))
            lid.Object.SetActive(false);
    }

    public void SetCarEnter()
    {
        carAnimator?.Play(HaulCarModel.Enter);
        Send(new TriggerAudio(carArriveSound));
        StartRoutine(nameof(StartEngineSound), StartEngineSound());
        ActivateScenery();
    }

    IEnumerator StartEngineSound()
    {
        yield return new WaitSeconds(SecondsToEngine);
        Send(new TriggerAudio(carEngineLoopSound));
    }

    /// <summary>Puts a box on the car. The box shows the category of its item.</summary>
    public void AddItem(RuntimeItemData item)
    {
        model?.NextBoxModel = $"box_{item.Kind.category.ToLowerInvariant()}";
        carAnimator?.Play(HaulCarModel.AddBox);
    }

    /// <param name="number">The index of the box, in the order in which the boxes were loaded.</param>
    public void RemoveItem(int number)
    {
        model?.NextRemovedBox = number;
        carAnimator?.Play(HaulCarModel.RemoveBox);
    }

    /// <summary>Rocks the car, to show that it is full.</summary>
    public void ShowCarIsFull() => carAnimator?.Play(HaulCarModel.Refuse);

    /// <summary>Puts a car that has driven off back into its place at once.</summary>
    public void ReturnAtOnce()
    {
        if (!hasLeft)
            return;
        hasLeft = false;
        carCamera.CentreCar(false);
        carAnimator?.Play(HaulCarModel.Stand);
        Send(new TriggerAudio(carEngineLoopSound));
    }

    public void SetCarExit()
    {
        hasLeft = true;
        carCamera.CentreCar(true);
        carAnimator?.Play(HaulCarModel.Exit);
        StopEngine();
        Send(new TriggerAudio(carLeavingSound));
    }

    public void StopCarEngine(TriggerStopCarSound command) => StopEngine();

    void StopEngine()
    {
        // also stops an engine whose sound hasn't started yet
        StopRoutine(nameof(StartEngineSound));
        Send(new TriggerAudio(carEngineLoopSound, mustStop: true));
    }
}
