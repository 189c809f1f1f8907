namespace Vantor;

/// <summary>The model of a monument: a foundation with a niche for each item, and five stages on top of each other. A crane brings each new stage.</summary>
public class StatueModelComponent : Component
{
    public const int StageCount = 5;

    const float ItemScale = 1.3f, GlowStrength = 0.7f;

    /// <summary>The height above the monument from which the crane lowers a stage.</summary>
    const float HangingHeight = 4;

    /// <summary>The height of the crane's model, and how much higher than the new stage the crane must be.</summary>
    const float CraneHeight = 15.2f, CraneHeadroom = 7;

    /// <summary>The height of the hook, and the length of the rope above it when the stage has reached its place.</summary>
    const float HookHeight = 1.4f, FullRopeLength = CraneHeadroom - HookHeight;

    /// <summary>The angle between the crane's boom and the monument when the crane appears.</summary>
    const float BoomStartAngle = 75;

    /// <summary>How long the crane grows, turns to the monument, and lowers the stage.</summary>
    const float CraneSeconds = 0.45f, TurnSeconds = 1.1f, LowerSeconds = 1.5f;

    const float ScaffoldFallSeconds = 0.8f, SecondsBetweenStages = 0.32f;

    /// <summary>The height of a monument without any stage.</summary>
    const float MinHeight = 4;

    static readonly Vector3 cranePosition = new(-6, 0, -5.2f), chestPosition = new(0, 0.2f, 5.5f);

    /// <summary>Scale at which the crane begins to grow from the ground, and to which it shrinks at the end.</summary>
    static readonly Vector3 flatCraneScale = new(1, 0.02f, 1);

    /// <summary>The direction from the crane to the monument, in degrees.</summary>
    static readonly float craneAngle = MathF.Atan2(-cranePosition.X, -cranePosition.Z) * 180 / MathF.PI;

    static readonly (Vector3 Position, float Angle)[] masonPlaces =
        [(new(-4.9f, 0.05f, 5.2f), 150), (new(4.9f, 0.05f, 5.2f), 215), (new(3.1f, 0.05f, 5.3f), 190)];

    /// <summary>The models of the monument's building stages, in the order in which they are added.</summary>
    public ModelView[] statueParts = [];

    /// <summary>The models of the items in the niches, one for each slot of the collection.</summary>
    public ModelView[] items = [];
    public ModelView scaffold = null!;
    public BuildingModelComponent buildingModelComponent = null!;

    /// <summary>The camera that shows the whole crane.</summary>
    public VirtualCamera craneCamera = null!;

    /// <summary>The seconds for which a new stage of the monument glows.</summary>
    public float feedbackHighlightSeconds = 5;

    readonly List<ModelView> masons = [];
    SceneObject? celebrationObjects;

    int partsMainStatueRepaired;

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
            statue.craneCamera = AddCraneCamera(root, site, highestStage: statue.statueParts[^1]);
        });
        return root;
    }

    /// <summary>Adds a camera that shows the whole foundation, and the crane while it adds the highest stage.</summary>
    static VirtualCamera AddCraneCamera(SceneObject root, ModelView site, ModelView highestStage)
    {
        var craneHeight = highestStage.Model.Bounds.Max.Y + CraneHeadroom;
        var sizeWithCrane = site.Model.Bounds.Size with { Y = craneHeight };
        return BuildingModelFactory.AddCloseUpCamera(root, size: sizeWithCrane * BuildingModelFactory.ModelScale);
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

        // the masons work here from the first stage to the last one
        var isComplete = stageCount >= StageCount;
        scaffold.Object.SetActive(!isComplete);
        if (isComplete)
            RemoveMasons();
        else if (stageCount > 0)
            AddMasons();
        UpdateHeight();
    }

    /// <summary>Adds the masons who stand in front of an unfinished monument, if they aren't there yet.</summary>
    void AddMasons()
    {
        if (masons.Count > 0)
            return;

        for (var index = 0; index < masonPlaces.Length; index++)
        {
            var (position, angle) = masonPlaces[index];
            masons.Add(CheeringPeopleAnimations.AddPerson(buildingModelComponent.buildingModel, "person_worker", position, angle, skinIndex: index));
        }
    }

    void RemoveMasons()
    {
        masons.ForEach(static mason => mason.Object.Destroy());
        masons.Clear();
    }

    /// <summary>Lets the monument's signs float above its highest stage.</summary>
    void UpdateHeight()
    {
        var visibleHeight = MinHeight;
        if (ShownStageCount > 0)
        {
            var highestStage = statueParts[Math.Min(ShownStageCount, StageCount) - 1];
            visibleHeight = highestStage.Model.Bounds.Max.Y;
        }

        buildingModelComponent.height = visibleHeight * BuildingModelFactory.ModelScale;

        // the signs read the new height from the component
        var signs = buildingModelComponent.GetBuildingView()?.GetUIBaseBuildingView();
        signs?.SetModelPosition(buildingModelComponent);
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
            ShownStageCount++;
            AddMasons();
            var newStage = statueParts[ShownStageCount - 1];
            yield return StartRoutine(LowerStage(newStage));
            UpdateHeight();
            ShowItemInSlot(slotOfItem);
            MakeMasonsCheer();
            yield return new WaitSeconds(waitSeconds);
        }

        onEnd();
    }

    /// <summary>Shows the item in a slot of the collection. The slots are numbered from 1. With 0, shows nothing.</summary>
    void ShowItemInSlot(int slot)
    {
        var hasItem = slot > 0 && slot <= items.Length;
        if (hasItem)
            ShowItem(items[slot - 1]);
    }

    void MakeMasonsCheer()
    {
        CheeringPeopleAnimations.MakePeopleCheer(masons);
        if (masons.Count == 0)
            return;

        var aboveLastMason = masons[^1].Object.LocalPosition + new Vector3(0, 1.8f, 0);
        CheeringPeopleAnimations.ThrowCaps(buildingModelComponent.buildingModel, aboveLastMason, "masons_helmet");
    }

    /// <summary>Shows a crane that brings a stage and lowers it onto the monument.</summary>
    IEnumerator LowerStage(ModelView stage)
    {
        var site = buildingModelComponent.buildingModel;
        var stageTop = stage.Model.Bounds.Max.Y;
        var crane = AddGrowingCrane(site, finalHeight: stageTop + CraneHeadroom);
        var boom = crane.FindPart("boom")!;
        boom.LocalEulerAngles = new(0, craneAngle + BoomStartAngle, 0);
        yield return new WaitSeconds(CraneSeconds);

        // the stage and the hook above it move together
        var load = new SceneObject("load", site);
        var rope = AddHook(load, height: stageTop).FindPart("rope")!;
        stage.Object.SetActive(true);
        for (var elapsedSeconds = 0f; elapsedSeconds < TurnSeconds + LowerSeconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            MoveLoad(elapsedSeconds, boom, load, rope);
            stage.Object.LocalPosition = load.LocalPosition;
            yield return null;
        }

        // (0, 0, 0) is the stage's place on the monument
        stage.Object.LocalPosition = default;
        load.Destroy();
        LandStage(stage);

        // a second later, the crane shrinks into the ground and disappears
        crane.Object.TweenScale(flatCraneScale, CraneSeconds, Ease.QuadIn, delay: 1).OnEnd = crane.Object.Destroy;
    }

    static ModelView AddGrowingCrane(SceneObject site, float finalHeight)
    {
        var crane = new SceneObject("crane", site) { LocalPosition = cranePosition, LocalScale = flatCraneScale }
            .Add<ModelView>(static view => view.ModelName = "monument_crane");
        HelperCore.TriggerAudio("monument_crane");
        crane.Object.TweenScale(new(1, finalHeight / CraneHeight, 1), CraneSeconds, Ease.BackOut);
        return crane;
    }

    /// <summary>Adds the hook on which a stage hangs.</summary>
    static ModelView AddHook(SceneObject load, float height) =>
        new SceneObject("hook", load) { LocalPosition = new(0, height, 0) }.Add<ModelView>(static view => view.ModelName = "crane_hook");

    /// <summary>Moves the crane's boom and load to where they are after some seconds.</summary>
    static void MoveLoad(float elapsedSeconds, SceneObject boom, SceneObject load, SceneObject rope)
    {
        var angleToMonument = GetAngleToMonument(elapsedSeconds);
        boom.LocalEulerAngles = new(0, craneAngle + angleToMonument, 0);

        var height = GetLoadHeight(elapsedSeconds);
        load.LocalPosition = GetGroundBelowBoom(angleToMonument) + new Vector3(0, height, 0);

        // the rope's model is 1 metre long
        var ropeLength = FullRopeLength - height;
        rope.LocalScale = new(1, ropeLength, 1);
    }

    /// <summary>Returns the angle in degrees by which the boom must still turn, until its end is above the monument.</summary>
    static float GetAngleToMonument(float elapsedSeconds)
    {
        var turnProgress = Ease.QuadOut.GetProgress(MathF.Min(1, elapsedSeconds / TurnSeconds));
        return BoomStartAngle * (1 - turnProgress);
    }

    /// <summary>Returns the height of the load above its final place. The crane lowers the load when its boom has turned.</summary>
    static float GetLoadHeight(float elapsedSeconds)
    {
        var loweringSeconds = elapsedSeconds - TurnSeconds;
        var loweringProgress = Ease.QuadIn.GetProgress(Math.Clamp(loweringSeconds / LowerSeconds, 0, 1));
        return HangingHeight * (1 - loweringProgress);
    }

    /// <summary>Returns the position on the ground below the end of the boom. The monument's position is (0, 0, 0).</summary>
    static Vector3 GetGroundBelowBoom(float angleToMonument)
    {
        var boomRotation = Maths.AnglesToRotation(new(0, angleToMonument, 0));
        var fromCraneToMonument = -cranePosition;
        var fromCraneToBoomEnd = Vector3.Transform(fromCraneToMonument, boomRotation);
        return fromCraneToBoomEnd + cranePosition;
    }

    /// <summary>Shows dust and sparkles when a stage has reached its place. The stage glows and the whole monument shakes.</summary>
    void LandStage(ModelView stage)
    {
        HelperCore.TriggerAudio("monument_settles");
        var site = buildingModelComponent.buildingModel;
        var dust = ParticleStyle.Dust with { ParticlesAtStart = 26, StartArea = new(9, 0, 8), OutwardSpeed = 2.6f };
        PlayBurst(site, dust, position: new(0, stage.Model.Bounds.Min.Y, 0));
        var sparkles = ParticleStyle.Sparkles with { StartArea = new(7, 3, 6), OutwardSpeed = 1 };
        PlayBurst(site, sparkles, stage.Model.Bounds.Centre);

        GlowAndFade(stage, feedbackHighlightSeconds);
        site.TweenPositionShake(0.35f, new(0, 0.12f, 0));
    }

    static void GlowAndFade(ModelView stage, float seconds)
    {
        // the last stage still glows from its landing when all stages light up
        stage.World.Tweens.Kill(stage);
        stage.TweenValue(static () => GlowStrength, 0, value => stage.HighlightStrength = value, seconds, Ease.QuadIn);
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
    static void PlayBurst(SceneObject parent, ParticleStyle style, Vector3 position)
    {
        var particles = new SceneObject("burst", parent) { LocalPosition = position }.Add<ParticleEffect>(effect => effect.Style = style);

        // lets no more particles appear after those of the start
        particles.Stop();
    }

    /// <summary>
    /// Celebrates the complete monument: the scaffold falls, the stages light up one after another, a fountain starts, and people come running.
    /// </summary>
    public void DoCompleteRepairFeedback()
    {
        int[] allSlots = [.. Enumerable.Range(1, items.Length)];
        ShowStagesAndItems(StageCount, allSlots);

        // the previous celebration may not have ended yet
        EndCelebration();
        StartRoutine(DropScaffold(scaffold.Object));
        celebrationObjects = new SceneObject("celebration", buildingModelComponent.buildingModel);
        StartRoutine(LightUpStages());
        AddGoldenChest(celebrationObjects);
        AddGuests(celebrationObjects);
        AddFountain(celebrationObjects);
    }

    static void AddGoldenChest(SceneObject parent)
    {
        var chest = new SceneObject("chest", parent) { LocalPosition = chestPosition, LocalScale = new(1.6f) };
        chest.Add<ModelView>(static view => view.ModelName = "mysterybox-3");
    }

    /// <summary>Lets seven people run to the monument on the pavement, from the left and from the right. They stop in a semicircle in front of it.</summary>
    static void AddGuests(SceneObject parent)
    {
        const int GuestCount = 7;
        const float DistanceToMonument = 6.9f, RunDistance = 4, RadiansBetweenGuests = 0.3f, DegreesBetweenGuests = 17;
        for (var index = 0; index < GuestCount; index++)
        {
            // from -3 at the left to 3 at the right
            var place = index - GuestCount / 2;
            var (sin, cos) = MathF.SinCos(place * RadiansBetweenGuests);
            var position = new Vector3(sin * DistanceToMonument, 0.05f, cos * DistanceToMonument);
            var degreesToMonument = 180 + place * DegreesBetweenGuests;
            var modelName = index % 2 == 0 ? "person" : "person_lady";
            var guest = CheeringPeopleAnimations.AddPerson(parent, modelName, position, degreesToMonument, skinIndex: index);
            var metresToSide = place < 0 ? -RunDistance : RunDistance;
            var startPosition = new Vector3(position.X + metresToSide, position.Y, DistanceToMonument);
            CheeringPeopleAnimations.MakePersonRunAndCheer(guest, startPosition);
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

    /// <summary>Lets the stages glow one after another from bottom to top, with higher and higher tones. Then confetti appears.</summary>
    IEnumerator LightUpStages()
    {
        for (var index = 0; index < statueParts.Length; index++)
        {
            HelperCore.TriggerAudio("monument_light", pitch: 1 + index * 0.12f);
            GlowAndFade(statueParts[index], seconds: 1.6f);
            yield return new WaitSeconds(SecondsBetweenStages);
        }

        var monumentTop = statueParts[^1].Model.Bounds.Max.Y;
        PlayBurst(buildingModelComponent.buildingModel, ParticleStyle.Confetti with { StartArea = new(5, 0, 5) }, position: new(0, monumentTop, 0));
    }

    /// <summary>Removes the people and the effects of the celebration.</summary>
    public void EndCelebration()
    {
        celebrationObjects.NullIfDestroyed()?.Destroy();
        celebrationObjects = null;
    }
}
