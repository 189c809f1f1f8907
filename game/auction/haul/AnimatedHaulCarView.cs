namespace Vantor;

/// <summary>Animates the car that takes the won items home after an auction: it arrives, is loaded and drives off.</summary>
public partial class AnimatedHaulCarView : Component
{
    const float EngineSoundDelay = 2;

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptableReference = new();
    public SceneObject carParent = null!;

    /// <summary>The car and everything around it. This object is hidden until the player starts to load the car.</summary>
    public SceneObject scenery = null!;

    public PlayAudioData carArriveSound = new() { audioClip = AudioList.HAUL_TRUCK_ARRIVE };
    public PlayAudioData carEngineLoopSound = new() { audioClip = AudioList.HAUL_TRUCK_ENGINE_LOOP, audioType = AudioType.AMBIENCE };
    public PlayAudioData carLeavingSound = new() { audioClip = AudioList.HAUL_TRUCK_LEAVE };

    internal HaulCarCamera carCamera = null!;

    readonly Listeners listeners = new();
    AddressableInstanceAsset? carAddressableAsset;
    HaulCarModel? model;
    string loadedCarId = "";
    bool hasLeft;

    public Animator? carAnimator { get; private set; }

    /// <summary>The task that loads the model of the current car.</summary>
    public Task loadCarTask { get; private set; } = Task.CompletedTask;

    protected override void OnCreated() => LoadFirstCar().Forget();

    async Task LoadFirstCar()
    {
        await DoLoadCar();
        if (!IsDestroyed)
            listeners.Add<TriggerStopCarSound>(StopCarEngine);
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // stops the engine's sound here, because nothing else does if the game is restarted now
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
        var carObject = await asset.Load();
        if (carObject is null || carAddressableAsset != asset)
            return;

        model = carObject.Get<HaulCarModel>();
        UpdateTrailer();
        carAnimator = carObject.Get<Animator>();
    }

    /// <summary>Shows a trailer behind the car if the player has bought or rented one. Otherwise hides the trailer. Also adapts the size of the boxes on the
    /// car to the number of slots.</summary>
    public void UpdateTrailer()
    {
        if (model is null)
            return;

        var shop = playerHaulShopScriptableReference.Value.Data;

        // the car also carries the boxes for the trailer's slots
        model.BoxCapacity = shop.GetCar(loadedCarId)!.MaxSlots + shop.TrailerItemSlotCount + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding;
        carCamera.CarLength = model.CarModelView.Model.Bounds.Size.Z + 0.8f;
        carCamera.FitViewToTrailer(model.ShowTrailerAndGetLength(shop.HasBoughtOrRentedTrailer));
    }

    /// <summary>Loads the model of the selected car if another car is shown.</summary>
    /// <returns>True if the car was replaced.</returns>
    public async Task<bool> ReloadCarIfChanged()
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
        carAnimator = null;
        model = null;
        carAddressableAsset?.Release();
        carAddressableAsset = null;
    }

    public void ActivateScenery()
    {
        if (scenery.IsActiveSelf)
            return;

        scenery.SetActive(true);

        // hides the covers of the storage units, because the camera now looks over their roofs
        foreach (var unitCover in World.Scenes.FindAll<ModelView>().FindAll(static view => view.ModelName == AuctionPlaces.DaylightBlockerModelName))
            unitCover.Object.SetActive(false);
    }

    public void SetCarEnter()
    {
        carAnimator?.Play(HaulCarModel.DriveInAnimationName);
        Send(new TriggerAudio(carArriveSound));
        StartRoutine(nameof(StartEngineSound), StartEngineSound());
        ActivateScenery();
    }

    IEnumerator StartEngineSound()
    {
        yield return new WaitSeconds(EngineSoundDelay);
        Send(new TriggerAudio(carEngineLoopSound));
    }

    /// <summary>Puts a box with an item on the car. The model of the box depends on the item's category.</summary>
    public void AddItem(RuntimeItemData item)
    {
        model?.NextBoxToLoadModelName = $"box_{item.Definition.category.ToLowerInvariant()}";
        carAnimator?.Play(HaulCarModel.AddBoxAnimationName);
    }

    /// <param name="boxIndex">The index of the box to remove, in the order in which the boxes were loaded.</param>
    public void RemoveItem(int boxIndex)
    {
        model?.NextBoxToRemoveIndex = boxIndex;
        carAnimator?.Play(HaulCarModel.RemoveBoxAnimationName);
    }

    /// <summary>Rocks the car to show that it is full.</summary>
    public void ShakeFullCar() => carAnimator?.Play(HaulCarModel.RejectBoxAnimationName);

    /// <summary>If the car has already driven off, puts it back in its place without an animation.</summary>
    public void ShowCarWithoutAnimation()
    {
        if (!hasLeft)
            return;

        hasLeft = false;
        carCamera.ShiftViewForItemList(false);
        carAnimator?.Play(HaulCarModel.StandAnimationName);
        Send(new TriggerAudio(carEngineLoopSound));
    }

    public void SetCarExit()
    {
        hasLeft = true;
        carCamera.ShiftViewForItemList(true);
        carAnimator?.Play(HaulCarModel.DriveOffAnimationName);
        StopEngine();
        Send(new TriggerAudio(carLeavingSound));
    }

    public void StopCarEngine(TriggerStopCarSound command) => StopEngine();

    void StopEngine()
    {
        // also cancels the engine's sound if it hasn't started yet
        StopRoutine(nameof(StartEngineSound));
        Send(new TriggerAudio(carEngineLoopSound, mustStop: true));
    }
}
