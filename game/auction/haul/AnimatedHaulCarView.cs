namespace Vantor;

/// <summary>Animates the car that takes the won items home after an auction: it arrives, is loaded and drives off.</summary>
public partial class AnimatedHaulCarView : Component
{
    const float EngineSoundDelaySeconds = 2;

    /// <summary>The free space that the camera shows around the car, in metres.</summary>
    const float SpaceAroundCar = 0.8f;

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptableReference = new();
    public SceneObject carParent = null!;

    /// <summary>The car and everything around it. This object is hidden until the player starts to load the car.</summary>
    public SceneObject scenery = null!;

    public PlayAudioData carArriveSound = new() { audioClip = AudioList.HAUL_TRUCK_ARRIVE };
    public PlayAudioData carEngineLoopSound = new() { audioClip = AudioList.HAUL_TRUCK_ENGINE_LOOP, audioType = AudioType.AMBIENCE };
    public PlayAudioData carLeavingSound = new() { audioClip = AudioList.HAUL_TRUCK_LEAVE };

    /// <summary>The name of the 3D model that shows the auction place.</summary>
    public string placeModelName = "";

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

    /// <summary>Starts to load the model of the selected car. <see cref="loadCarTask"/> ends when it is loaded.</summary>
    public Task DoLoadCar()
    {
        loadCarTask = LoadCar();
        return loadCarTask;
    }

    public async Task LoadCar()
    {
        var selectedCar = playerHaulShopScriptableReference.Value.Data.GetCarSelected();
        if (selectedCar is null)
            return;

        loadedCarId = selectedCar.haulShopCarConfigId;
        var requestedAsset = selectedCar.AddressableCarHaul;
        requestedAsset.SetParent(carParent);
        carAddressableAsset = requestedAsset;
        var carObject = await requestedAsset.Load();

        // the car may have been unloaded or replaced in the meantime
        var isStillWanted = carAddressableAsset == requestedAsset;
        if (carObject is null || !isStillWanted)
            return;

        model = carObject.Get<HaulCarModel>();
        UpdateTrailer();
        carAnimator = carObject.Get<Animator>();
    }

    /// <summary>Adapts the trailer, the number of boxes and the camera to the slots that the player has bought or rented.</summary>
    public void UpdateTrailer()
    {
        if (model is null)
            return;

        // the trailer carries no boxes, so those for its slots are put on the car, too
        var shop = playerHaulShopScriptableReference.Value.Data;
        var carSlots = shop.GetCar(loadedCarId)!.MaxSlots + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding;
        model.BoxCapacity = carSlots + shop.TrailerItemSlotCount;

        carCamera.CarLength = model.CarModelView.Model.Bounds.Size.Z + SpaceAroundCar;
        var trailerLength = model.ShowTrailerAndGetLength(isShown: shop.HasBoughtOrRentedTrailer);
        carCamera.FitViewToTrailer(trailerLength);
    }

    /// <summary>Loads the model of the selected car if another car is shown.</summary>
    /// <returns>True if the car was replaced.</returns>
    public async Task<bool> ReloadCarIfChanged()
    {
        // the car that is shown now may still be loading
        await loadCarTask;
        if (IsDestroyed)
            return false;

        var selectedCarId = playerHaulShopScriptableReference.Value.Data.defaultHaulCar;
        if (loadedCarId == selectedCarId)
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

    /// <summary>Shows the car and its surroundings.</summary>
    public void ActivateScenery()
    {
        if (scenery.IsActiveSelf)
            return;

        scenery.SetActive(true);

        // hides the covers of the storage units and the beams of the ceiling, because the camera now looks over the roofs and between the beams
        foreach (var modelView in World.Scenes.FindAll<ModelView>())
        {
            if (modelView.ModelName == AuctionPlaces.DaylightBlockerModelName)
                modelView.Object.SetActive(false);

            // a part of a model can't be switched off, but without a size it is invisible
            if (modelView.ModelName == placeModelName)
                modelView.FindPart(AuctionPlaces.CeilingPartName)?.LocalScale = Vector3.Zero;
        }
    }

    /// <summary>Lets the car drive in.</summary>
    public void SetCarEnter()
    {
        carAnimator?.Play(HaulCarModel.DriveInAnimationName);
        Send(new TriggerAudio(carArriveSound));
        StartRoutine(nameof(StartEngineSound), StartEngineSound());
        ActivateScenery();
    }

    IEnumerator StartEngineSound()
    {
        yield return new WaitSeconds(EngineSoundDelaySeconds);
        Send(new TriggerAudio(carEngineLoopSound));
    }

    /// <summary>Puts a box with an item on the car. The model of the box depends on the item's category.</summary>
    /// <param name="startOnScreen">The pixel from which the box flies to the car, or null to let it appear beside its place.</param>
    public void AddItem(RuntimeItemData item, Vector2? startOnScreen)
    {
        if (model is not null)
        {
            // the box is as far from the camera as the car
            var depth = World.Cameras.WorldToScreen(model.Object.Position).Z;
            model.NextBoxStart = startOnScreen is { } pixel ? World.Cameras.ScreenToWorld(pixel, depth) : null;
            model.NextBoxToLoadModelName = $"box_{item.Definition.category.ToLowerInvariant()}";
        }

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
        carCamera.MoveCarBesideItemList();
        carAnimator?.Play(HaulCarModel.StandAnimationName);
        Send(new TriggerAudio(carEngineLoopSound));
    }

    /// <summary>Lets the car drive off.</summary>
    public void SetCarExit()
    {
        hasLeft = true;
        carCamera.MoveCarTowardsMiddle();
        carAnimator?.Play(HaulCarModel.DriveOffAnimationName);
        StopEngine();
        Send(new TriggerAudio(carLeavingSound));
    }

    public void StopCarEngine(TriggerStopCarSound command) => StopEngine();

    void StopEngine()
    {
        // the engine's sound may not have started yet
        StopRoutine(nameof(StartEngineSound));
        Send(new TriggerAudio(carEngineLoopSound, mustStop: true));
    }
}
