namespace Vantor;

/// <summary>The model of a monument: a foundation with a niche for each item, and five stages on top of each other. A crane brings each new stage.</summary>
public class StatueModelComponent : Component
{
    public const int StageCount = 5;

    const float ItemScale = 1.3f, GlowStrength = 0.05f;

    const string ChestName = "chest";

    /// <summary>The seconds in which the camera comes closer to a new stage.</summary>
    const float ApproachSeconds = 3;

    const float ScaffoldFallSeconds = 0.8f, SignSinkSeconds = 0.6f, SecondsBetweenStages = 0.26f;

    /// <summary>The height of a monument without any stage.</summary>
    const float MinHeight = 4;

    /// <summary>The distance between the monument and the signs above it.</summary>
    const float SignDistance = 1.5f;

    /// <summary>Dust that spreads from the foot of a stage that has landed. Its parts overlap, so that they look like one cloud.</summary>
    static readonly ParticleStyle landingDust = ParticleStyle.Dust with
    {
        ModelName = "dust_cloud",
        ParticlesAtStart = 26,
        Speed = new(0, 0.4f, 0),
        SpeedSpread = new(0.7f, 0.3f, 0.7f),
        OutwardSpeed = 1.8f,
        SizeOverTime = new(0.6f, 1.1f, 1.5f),
        SizeSpread = 0.4f,
    };

    // all of them are on the step in front of the niches, because passers-by walk on the pavement
    static readonly Vector3 chestPosition = new(0, 1.2f, 3.9f);
    static readonly Vector3[] masonPositions = [new(-2.7f, 1.2f, 3.4f), new(2.7f, 1.2f, 3.4f), new(0.9f, 1.2f, 3.4f)];
    static readonly Vector3[] guestPositions = [new(-4.3f, 1.2f, 3.9f), new(-1.1f, 1.2f, 3.9f), new(1.7f, 1.2f, 3.95f), new(4.3f, 1.2f, 3.9f)];

    /// <summary>The models of the monument's building stages, in the order in which they are added.</summary>
    public ModelView[] statueParts = [];

    /// <summary>The models of the items in the niches, one for each slot of the collection.</summary>
    public ModelView[] items = [];
    public ModelView scaffold = null!;
    public BuildingModelComponent buildingModelComponent = null!;

    /// <summary>The camera that shows the whole crane.</summary>
    public BuildingCloseUpCamera craneCamera = null!;

    /// <summary>The camera that slowly comes closer to the monument after a new stage has landed.</summary>
    public BuildingCloseUpCamera newStageCamera = null!;

    /// <summary>The seconds for which a new stage of the monument glows.</summary>
    public float feedbackHighlightSeconds = 5;

    MonumentCrane crane = null!;
    readonly List<ModelView> masons = [], guests = [];

    /// <summary>The guests and effects of the celebration; null if there is none.</summary>
    SceneObject? celebrationObjects;

    int partsMainStatueRepaired;

    /// <summary>The people and the effects stay at a complete monument until the player leaves the city.</summary>
    protected override void OnDisabled()
    {
        if (IsCelebrating)
            EndCelebration();
    }

    public static SceneObject Build(SceneObject? parent, string statueId)
    {
        var root = BuildingModelFactory.BuildModel(parent, statueId, baseModel: $"{statueId}_site");
        var building = root.Get<BuildingModelComponent>()!;
        var site = building.buildingModel.Get<ModelView>()!;

        // shows the monument's bare foundation instead of a ruin
        site.ModelStateName = "bare";
        root.Add<StatueModelComponent>(statue =>
        {
            statue.buildingModelComponent = building;
            statue.statueParts = [.. Enumerable.Range(1, StageCount).Select(stage => AddPart(site, $"{statueId}_{stage}"))];
            statue.scaffold = AddPart(site, "monument_scaffold");
            statue.items = AddItems(site, statueId);
            statue.crane = new SceneObject("crane", site.Object).Add<MonumentCrane>();

            // both cameras are adapted to the monument's height whenever they are needed
            statue.craneCamera = BuildingModelFactory.AddCloseUpCamera(root, size: site.Model.Bounds.Size);
            statue.newStageCamera = BuildingModelFactory.AddCloseUpCamera(root, size: site.Model.Bounds.Size);
            statue.newStageCamera.BlendSeconds = ApproachSeconds;
        });
        return root;
    }

    /// <summary>Adds a model to the foundation. Stages and the scaffold need no position, because their models contain it.</summary>
    static ModelView AddPart(ModelView site, string modelName) =>
        new SceneObject(modelName, site.Object).Add<ModelView>(view => view.ModelName = modelName);

    /// <summary>Adds the items of the monument's collection. Each stands in its own niche of the foundation.</summary>
    static ModelView[] AddItems(ModelView site, string collectionId)
    {
        var slots = GameData.CollectionSettings.GetCollectionDataById(collectionId)?.slotsData ?? [];

        // the foundation's model contains a point for each niche. The names of these points begin with "find"
        var niches = site.Model.Points.Where(static point => point.Name.StartsWith("find", StringComparison.Ordinal));
        List<ModelView> items = [];
        foreach (var (niche, slot) in niches.Zip(slots))
        {
            var nichePosition = niche.ToPart.Translation;
            var item = AddPart(site, slot.itemConfigId);
            item.Object.LocalPosition = nichePosition;
            item.Object.LocalScale = new(ItemScale);
            items.Add(item);
        }

        return [.. items];
    }

    public int GetPartsStatueRepaired() => ShownStageCount;

    /// <summary>The number of building stages that the monument shows.</summary>
    public int ShownStageCount
    {
        get => partsMainStatueRepaired;
        private set => partsMainStatueRepaired = value;
    }

    /// <summary>Shows the lowest building stages of the monument, and the items in some slots of the collection.</summary>
    public void ShowStagesAndItems(int stageCount, IReadOnlyList<int> slots) => SetLoadedVisual(stageCount, slots);

    /// <summary>Shows this number of the monument's building stages, and the items that the player has placed in these slots of the collection.</summary>
    public void SetLoadedVisual(int stageCount, IReadOnlyList<int> slots)
    {
        ShownStageCount = stageCount;
        for (var index = 0; index < statueParts.Length; index++)
            statueParts[index].Object.SetActive(index < stageCount);

        for (var index = 0; index < items.Length; index++)
        {
            // slots are numbered from 1
            var slot = index + 1;
            items[index].Object.SetActive(slots.Contains(slot));
        }

        // the workers stay until the end of the celebration, in which they cheer together with the guests
        var isComplete = stageCount >= StageCount;
        scaffold.Object.SetActive(!isComplete);
        if (!isComplete)
            ShowWorkers(isStarted: stageCount > 0);
        else if (!IsCelebrating)
            RemoveWorkers();
        UpdateHeight();
    }

    /// <summary>Shows the crane and the masons beside an unfinished monument. Before the first stage, they aren't there yet.</summary>
    void ShowWorkers(bool isStarted)
    {
        crane.Object.SetActive(isStarted);
        if (!isStarted)
            return;

        crane.PrepareForStage(statueParts[ShownStageCount]);
        AddMasons();
    }

    bool IsCelebrating => celebrationObjects.NullIfDestroyed() is not null;

    /// <summary>Adds the masons who hammer on the front of an unfinished monument, if they aren't there yet.</summary>
    void AddMasons()
    {
        if (masons.Count > 0)
            return;

        foreach (var position in masonPositions)
        {
            var mason = CheeringPeopleAnimations.AddPerson(buildingModelComponent.buildingModel, "builder", position, facingDegrees: 180);
            MovingPartAnimator.AddToModel(mason);
            masons.Add(mason);
        }
    }

    /// <summary>Removes the masons and the crane, because the monument is complete.</summary>
    void RemoveWorkers()
    {
        crane.Object.SetActive(false);
        masons.ForEach(static mason => mason.Object.Destroy());
        masons.Clear();
    }

    /// <summary>Lets the monument's signs float above its highest stage.</summary>
    void UpdateHeight() => MoveSigns(SignHeight);

    /// <summary>The height in metres at which signs float, so that they don't cover the highest stage.</summary>
    float SignHeight
    {
        get
        {
            var visibleHeight = MinHeight;
            if (ShownStageCount > 0)
            {
                var highestStage = statueParts[Math.Min(ShownStageCount, StageCount) - 1];
                visibleHeight = highestStage.Model.Bounds.Max.Y;
            }

            return (visibleHeight + SignDistance) * BuildingModelFactory.ModelScale;
        }
    }

    void MoveSigns(float height)
    {
        buildingModelComponent.height = height;

        // the signs read the new height from the component
        var signs = buildingModelComponent.GetBuildingView()?.GetUIBaseBuildingView();
        signs?.SetModelPosition(buildingModelComponent);
    }

    /// <summary>Prepares the next animation while the player still sees another part of the city. The missing stage appears on the crane, and guests come if
    /// the player has placed all items.</summary>
    public void PrepareAnimation(int requiredStageCount)
    {
        var isStageMissing = ShownStageCount < requiredStageCount;
        if (isStageMissing)
        {
            var nextStage = statueParts[ShownStageCount];
            ShowWorkers(isStarted: true);
            crane.LiftStage(nextStage);

            // the camera shows the whole crane, and the signs don't cover the stage on its hook
            var isLastStage = ShownStageCount == StageCount - 1;
            var headroom = isLastStage ? MonumentCrane.HeadroomWithBalloons : MonumentCrane.Headroom;
            var craneHeight = (nextStage.Model.Bounds.Max.Y + headroom) * BuildingModelFactory.ModelScale;
            craneCamera.SetBuildingSize(buildingModelComponent.mainCollider!.Size with { Y = craneHeight });
            MoveSigns(craneHeight);
        }

        if (requiredStageCount >= StageCount)
        {
            // if the server has refused the reward, the previous celebration hasn't ended yet
            EndCelebration();
            AddGuests();
        }
    }

    /// <summary>Lets a crane add the next building stage, if the monument has fewer stages than it must have.</summary>
    /// <param name="slotOfItem">The slot whose item appears together with the new building stage; 0 for none.</param>
    /// <param name="onEnd">Always called at the end. If a stage was added, the waiting time comes before.</param>
    public void AddNextStage(int requiredStageCount, int slotOfItem, Action onEnd, float waitSeconds) =>
        SetRepairStatue(requiredStageCount, slotOfItem, onEnd, waitSeconds);

    public void SetRepairStatue(int stageCount, int slot, Action callback, float waitSeconds) =>
        StartRoutine(AddStageAndWait(stageCount, slot, callback, waitSeconds));

    /// <summary>Adds one stage if the monument has fewer stages than it must have, and then calls a method.</summary>
    /// <param name="slotOfItem">The slot whose item appears together with the stage; 0 for none.</param>
    IEnumerator AddStageAndWait(int requiredStageCount, int slotOfItem, Action onEnd, float waitSeconds)
    {
        var isStageMissing = ShownStageCount < requiredStageCount;
        if (isStageMissing)
        {
            var newStage = statueParts[ShownStageCount];
            ShownStageCount++;

            // does nothing if PrepareAnimation has already called it
            crane.LiftStage(newStage);
            yield return crane.LowerStage();
            LandStage(newStage);

            // until now, the signs have floated above the crane
            this.TweenValue(() => buildingModelComponent.height, SignHeight, MoveSigns, SignSinkSeconds);
            ShowItemInSlot(slotOfItem);
            MakeMasonsCheer();
            crane.TurnAside();
            yield return new WaitSeconds(waitSeconds);
        }

        onEnd();
    }

    /// <summary>Prepares the camera that shows the monument and the sign above it. Confetti flies, and the masons cheer again.</summary>
    public void PresentNewStage()
    {
        const float heightOfSign = 2;
        var shownSize = buildingModelComponent.mainCollider!.Size with { Y = SignHeight + heightOfSign };
        newStageCamera.SetBuildingSize(shownSize);
        MakeMasonsCheer(jumpCount: 12);

        var monumentTop = statueParts[ShownStageCount - 1].Model.Bounds.Max.Y;
        PlayBurst(buildingModelComponent.buildingModel, ParticleStyle.Confetti with { StartArea = new(5, 0, 5) }, position: new(0, monumentTop, 0));
    }

    /// <summary>Shows the item in a slot of the collection. The slots are numbered from 1. With 0, shows nothing.</summary>
    void ShowItemInSlot(int slot)
    {
        var hasItem = slot > 0 && slot <= items.Length;
        if (hasItem)
            ShowItem(items[slot - 1]);
    }

    void MakeMasonsCheer(int jumpCount = 5)
    {
        CheeringPeopleAnimations.MakePeopleCheer(masons, jumpCount);
        if (masons.Count == 0)
            return;

        var aboveLastMason = masons[^1].Object.LocalPosition + new Vector3(0, 1.8f, 0);
        CheeringPeopleAnimations.ThrowCaps(buildingModelComponent.buildingModel, aboveLastMason, "masons_helmet");
    }

    /// <summary>Shows dust and sparkles when a stage has reached its place. The stage lights up and the whole monument shakes.</summary>
    void LandStage(ModelView stage)
    {
        HelperCore.TriggerAudio("monument_settles");
        var site = buildingModelComponent.buildingModel;
        var dust = landingDust with { StartArea = stage.Model.Bounds.Size with { Y = 0 } };
        PlayBurst(site, dust, position: new(0, stage.Model.Bounds.Min.Y, 0));
        var sparkles = ParticleStyle.Sparkles with { StartArea = new(7, 3, 6), OutwardSpeed = 1 };
        PlayBurst(site, sparkles, stage.Model.Bounds.Centre);

        stage.TweenValue(static () => GlowStrength, 0, strength => stage.HighlightStrength = strength, feedbackHighlightSeconds);
        site.TweenPositionShake(0.35f, new(0, 0.12f, 0));
    }

    /// <summary>Lets a stage become brighter and then normal again.</summary>
    static void LetGlow(ModelView stage, float seconds)
    {
        // the last stage still glows from its landing when all stages light up
        stage.World.Tweens.Kill(stage);
        stage.TweenValue(static () => 0, 1, progress => stage.HighlightStrength = GlowStrength * MathF.Sin(progress * MathF.PI), seconds, Ease.Linear);
    }

    /// <summary>Shows the item in its niche, where it grows to its full size.</summary>
    static void ShowItem(ModelView item)
    {
        item.Object.SetActive(true);
        item.Object.LocalScale = default;
        item.Object.TweenScale(new(ItemScale), 0.45f, Ease.BackOut);

        var sparkles = ParticleStyle.Sparkles with { ParticlesAtStart = 14, StartArea = new(1, 1, 1) };
        PlayBurst(item.Object.Parent!, sparkles, item.Object.LocalPosition + new Vector3(0, 0.8f, 0.4f));
    }

    /// <summary>Shows particles that all appear at the same time.</summary>
    public static void PlayBurst(SceneObject parent, ParticleStyle style, Vector3 position)
    {
        var particles = new SceneObject("burst", parent) { LocalPosition = position }.Add<ParticleEffect>(effect => effect.Style = style);

        // lets no more particles appear after those of the start
        particles.Stop();
    }

    /// <summary>Celebrates the complete monument: the scaffold falls, the stages light up one after another, people cheer, and a chest appears.</summary>
    public void DoCompleteRepairFeedback()
    {
        AddGuests();
        DropMissingStages();
        Array.ForEach(items, static item => item.Object.SetActive(true));

        StartRoutine(DropScaffold(scaffold.Object));
        StartRoutine(LightUpStages());
        StartRoutine(MonumentFireworks.Play(celebrationObjects!, monumentHeight: statueParts[^1].Model.Bounds.Max.Y));
        crane.FlyAway();
        CheeringPeopleAnimations.MakePeopleCheer([.. guests, .. masons], jumpCount: 14);
        AddGoldenChest(celebrationObjects!);
        AddFountain(celebrationObjects!);
    }

    /// <summary>Lets all missing stages fall into place. The crane brings only one, even if the player has placed several items at once.</summary>
    void DropMissingStages()
    {
        const float FallHeight = 12, FallSeconds = 0.6f;
        for (; ShownStageCount < StageCount; ShownStageCount++)
        {
            var stage = statueParts[ShownStageCount];
            stage.Object.SetActive(true);
            stage.Object.LocalPosition = new(0, FallHeight, 0);
            stage.Object.TweenLocalPosition(default, FallSeconds, Ease.QuadIn).OnEnd = () => LandStage(stage);
        }

        UpdateHeight();
    }

    /// <summary>Lets a chest grow in front of the monument, when all stages have lit up.</summary>
    static void AddGoldenChest(SceneObject parent)
    {
        var chest = new SceneObject(ChestName, parent) { LocalPosition = chestPosition, LocalScale = default };
        chest.Add<ModelView>(static view => view.ModelName = "mysterybox-3");
        chest.TweenScale(new(1.4f), 0.6f, Ease.BackOut, delay: StageCount * SecondsBetweenStages);
    }

    /// <summary>Removes the crane, and the chest in front of the monument.</summary>
    public void RemoveCraneAndChest()
    {
        crane.Object.SetActive(false);
        celebrationObjects.NullIfDestroyed()?.Find(ChestName)?.Destroy();
    }

    /// <summary>Adds people who stand in front of the monument and look at the player, if they aren't there yet.</summary>
    void AddGuests()
    {
        if (IsCelebrating)
            return;

        celebrationObjects = new SceneObject("celebration", buildingModelComponent.buildingModel);
        for (var index = 0; index < guestPositions.Length; index++)
        {
            var modelName = index % 2 == 0 ? "person" : "person_lady";
            guests.Add(CheeringPeopleAnimations.AddPerson(celebrationObjects, modelName, guestPositions[index], facingDegrees: 0, skinIndex: index));
        }
    }

    /// <summary>Adds a fountain to the city's park, if the park is visible.</summary>
    void AddFountain(SceneObject parent)
    {
        var park = World.Scenes.FindAll<ModelView>().Find(static view => view.ModelName == "park");
        if (park is null)
            return;

        var fountain = new SceneObject("fountain", parent) { Position = park.Object.Position + new Vector3(5.4f, 0.4f, -3.6f) };
        fountain.Add<ParticleEffect>(static effect => effect.Style = ParticleStyle.Spray with
        {
            ParticlesPerSecond = 90,
            MaxParticleCount = 130,
            LifetimeSeconds = 1.5f,
            Speed = new(0, 8, 0),
            SpeedSpread = new(1.6f, 0.8f, 1.6f),
            SizeOverTime = new(0.4f, 0.6f, 0.8f),
        });
    }

    /// <summary>Lets the scaffold collapse, and then hides it.</summary>
    IEnumerator DropScaffold(SceneObject scaffoldObject)
    {
        scaffoldObject.SetActive(true);
        yield return scaffoldObject.TweenScale(new(1.12f, 0.03f, 1.12f), ScaffoldFallSeconds, Ease.QuadIn);

        HelperCore.TriggerAudio("monument_settles");
        var dust = ParticleStyle.Dust with { ParticlesAtStart = 22, StartArea = new(9, 0, 1), OutwardSpeed = 2 };
        PlayBurst(buildingModelComponent.buildingModel, dust, position: new(0, 0.2f, -4.3f));

        // when the scaffold is shown again, it needs its full size
        scaffoldObject.SetActive(false);
        scaffoldObject.LocalScale = Vector3.One;
    }

    /// <summary>Lets the stages glow one after another from bottom to top, with higher and higher tones.</summary>
    IEnumerator LightUpStages()
    {
        for (var index = 0; index < statueParts.Length; index++)
        {
            HelperCore.TriggerAudio("monument_light", pitch: 1 + index * 0.12f);
            LetGlow(statueParts[index], seconds: 0.8f);
            yield return new WaitSeconds(SecondsBetweenStages);
        }
    }

    /// <summary>Removes the people and the effects of the celebration, and the crane if the monument is complete.</summary>
    public void EndCelebration()
    {
        if (ShownStageCount >= StageCount)
            RemoveWorkers();
        celebrationObjects.NullIfDestroyed()?.Destroy();
        celebrationObjects = null;
        guests.Clear();
    }
}
