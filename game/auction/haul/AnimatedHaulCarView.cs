namespace Vantor;

/// <summary>The player's selected car beside the place of the auction: it comes, is loaded, and leaves.</summary>
public partial class AnimatedHaulCarView : Component
{
    const float SecondsToEngine = 2;

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptableReference = new();
    public SceneObject carParent = null!;

    /// <summary>What belongs to the car's surroundings; hidden until the haul begins.</summary>
    public SceneObject scenery = null!;

    public PlayAudioData carArriveSound = new() { audioClip = AudioList.HAUL_TRUCK_ARRIVE };
    public PlayAudioData carEngineLoopSound = new() { audioClip = AudioList.HAUL_TRUCK_ENGINE_LOOP, audioType = AudioType.AMBIENCE };
    public PlayAudioData carLeavingSound = new() { audioClip = AudioList.HAUL_TRUCK_LEAVE };

    internal HaulCamera carCamera = null!;

    readonly Listeners listeners = new();
    AddressableInstanceAsset? carAddressableAsset;
    HaulCarModel? model;
    string shownCar = "";
    bool hasLeft;

    public Animator? carAnimator { get; private set; }

    /// <summary>The load of the present model.</summary>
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
        // a game that begins afresh beside the running car has nobody else who would switch it off
        StopEngine();
        UnloadCar();
    }

    public Task DoLoadCar() => loadCarTask = LoadCar();

    public async Task LoadCar()
    {
        if (playerHaulShopScriptableReference.Value.Data.GetCarSelected() is not { } car)
            return;
        shownCar = car.haulShopCarConfigId;
        var asset = carAddressableAsset = car.AddressableCarHaul.SetParent(carParent);
        var made = await asset.Load();
        if (made is null || carAddressableAsset != asset)
            return;
        model = made.Get<HaulCarModel>();
        if (model is not null)
        {
            model.Slots = car.MaxSlots + playerHaulShopScriptableReference.Value.Data.ExtraSlots + HaulShopExtensions.DealerPlaces;
            ShowTrailer();
        }
        carAnimator = made.Get<Animator>();
    }

    /// <summary>What gives more room than the car itself hangs behind it.</summary>
    public void ShowTrailer()
    {
        if (model is null)
            return;
        carCamera.Length = model.View.Model.Bounds.Size.Z + 0.8f;
        carCamera.MakeRoom(model.ShowTrailer(playerHaulShopScriptableReference.Value.Data.HasBucket));
    }

    /// <summary>Fetches the selected car if that is another one by now.</summary>
    /// <returns>Whether it was.</returns>
    public async Task<bool> Renew()
    {
        await loadCarTask;
        if (IsDestroyed || shownCar == playerHaulShopScriptableReference.Value.Data.defaultHaulCar)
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
        // nobody looks into the units any more, but over their roofs
        foreach (var lid in World.Scenes.FindAll<ModelView>().FindAll(static view => view.ModelName == AuctionPlaces.Lid))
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

    /// <summary>Puts a box on the car that tells what kind of thing is in it.</summary>
    public void AddItem(RuntimeItemData item)
    {
        model?.NextBox = $"box_{item.Kind.category.ToLowerInvariant()}";
        carAnimator?.Play(HaulCarModel.AddBox);
    }

    /// <param name="number">The box's place in the order in which they were put there.</param>
    public void RemoveItem(int number)
    {
        model?.NextGone = number;
        carAnimator?.Play(HaulCarModel.RemoveBox);
    }

    /// <summary>Rocks the car, which takes no more.</summary>
    public void Refuse() => carAnimator?.Play(HaulCarModel.Refuse);

    /// <summary>A car that has left stands here again, as if it had only been about to.</summary>
    public void ComeBack()
    {
        if (!hasLeft)
            return;
        hasLeft = false;
        carCamera.ShowAlone(false);
        carAnimator?.Play(HaulCarModel.Stand);
        Send(new TriggerAudio(carEngineLoopSound));
    }

    public void SetCarExit()
    {
        hasLeft = true;
        carCamera.ShowAlone(true);
        carAnimator?.Play(HaulCarModel.Exit);
        StopEngine();
        Send(new TriggerAudio(carLeavingSound));
    }

    public void StopCarEngine(TriggerStopCarSound command) => StopEngine();

    void StopEngine()
    {
        // an engine that hasn't started yet must not start once the car has left
        StopRoutine(nameof(StartEngineSound));
        Send(new TriggerAudio(carEngineLoopSound, mustStop: true));
    }
}
