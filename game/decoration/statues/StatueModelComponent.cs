namespace Vantor;

/// <summary>The model of a monument: a foundation with a niche for each item, and five stages on top of each other. A crane brings each new stage.</summary>
public class StatueModelComponent : Component
{
    public const int StageCount = 5;

    const float ItemScale = 1.3f, HangingHeight = 4, CraneHeadroom = 7, CraneHeight = 15.2f, RopeTopOffset = 1.4f, TurnSeconds = 1.1f,
        LowerSeconds = 1.5f, CraneSeconds = 0.45f, FallSeconds = 0.8f, BoomStartAngle = 75, GlowStrength = 0.7f, SecondsBetweenStages = 0.32f, MinHeight = 4;

    static readonly Vector3 cranePosition = new(-6, 0, -5.2f), chestPosition = new(0, 0.2f, 5.5f);

    static readonly (Vector3 Position, float Angle)[] masonPlaces = [(new(-5.3f, 0.05f, 5.2f), 150), (new(5.4f, 0.05f, 4.8f), 215), (new(3.2f, 0.05f, 6), 190)];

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
        var slots = GameData.CollectionSettings.GetCollectionDataById(statueId)?.slotsData ?? [];
        root.Add<StatueModelComponent>(statue =>
        {
            statue.buildingModelComponent = building;
            statue.statueParts = [.. Enumerable.Range(1, StageCount).Select(stage => AddPart($"{statueId}_{stage}"))];
            statue.scaffold = AddPart("monument_scaffold");
            statue.items = [.. site.Model.Points.Where(static point => point.Name.StartsWith("find", StringComparison.Ordinal)).Zip(slots, (point, slot) =>
            {
                var itemView = AddPart(slot.itemConfigId);
                itemView.Object.LocalPosition = point.ToPart.Translation;
                itemView.Object.LocalScale = new(ItemScale);
                return itemView;
            })];
            var craneTop = statue.statueParts[^1].Model.Bounds.Max.Y + CraneHeadroom;
            statue.craneCamera = BuildingModelFactory.AddCloseUpCamera(root, (site.Model.Bounds.Size with { Y = craneTop }) * BuildingModelFactory.ModelScale);
        });
        return root;

        ModelView AddPart(string modelName) => new SceneObject(modelName, site.Object).Add<ModelView>(view => view.ModelName = modelName);
    }

    public int GetPartsStatueRepaired() => partsMainStatueRepaired;

    /// <summary>Shows this number of the monument's building stages, and the items that the player has placed in these slots of the collection.</summary>
    public void SetLoadedVisual(int stageCount, IReadOnlyList<int> slots)
    {
        partsMainStatueRepaired = stageCount;
        for (var index = 0; index < statueParts.Length; index++)
            statueParts[index].Object.SetActive(index < stageCount);
        for (var index = 0; index < items.Length; index++)
            items[index].Object.SetActive(slots.Contains(index + 1));
        var isComplete = stageCount >= StageCount;
        scaffold.Object.SetActive(!isComplete);
        if (isComplete)
            RemoveMasons();
        else if (masons.Count == 0 && stageCount > 0)
            for (var index = 0; index < masonPlaces.Length; index++)
                masons.Add(CheeringPeopleAnimations.AddPerson(buildingModelComponent.buildingModel,
                    "person_worker", masonPlaces[index].Position, masonPlaces[index].Angle, index));
        UpdateHeight();
    }

    /// <summary>Lets the monument's signs float above its highest stage.</summary>
    void UpdateHeight()
    {
        var visibleHeight = partsMainStatueRepaired > 0 ? statueParts[Math.Min(partsMainStatueRepaired, StageCount) - 1].Model.Bounds.Max.Y : MinHeight;
        buildingModelComponent.height = visibleHeight * BuildingModelFactory.ModelScale;
        buildingModelComponent.GetBuildingView()?.GetUIBaseBuildingView()?.SetModelPosition(buildingModelComponent);
    }

    void RemoveMasons()
    {
        masons.ForEach(static mason => mason.Object.Destroy());
        masons.Clear();
    }

    /// <summary>Lets a crane add the next building stage if the monument has fewer than <paramref name="stageCount"/> stages.
    /// Then waits, and calls <paramref name="callback"/>.</summary>
    /// <param name="slot">The slot whose item appears together with the new building stage.</param>
    public void SetRepairStatue(int stageCount, int slot, Action callback, float waitSeconds) =>
        StartRoutine(AddStageAndWait(stageCount, slot, callback, waitSeconds));

    IEnumerator AddStageAndWait(int stageCount, int slot, Action callback, float waitSeconds)
    {
        if (stageCount > partsMainStatueRepaired)
        {
            partsMainStatueRepaired++;
            yield return StartRoutine(LowerStage(statueParts[partsMainStatueRepaired - 1]));
            UpdateHeight();
            if (slot > 0 && slot <= items.Length)
                ShowItem(items[slot - 1]);
            CheeringPeopleAnimations.MakePeopleCheer(masons);
            if (masons.Count > 0)
                CheeringPeopleAnimations.ThrowCaps(buildingModelComponent.buildingModel,
                    masons[^1].Object.LocalPosition + new Vector3(0, 1.8f, 0), "masons_helmet");
            yield return new WaitSeconds(waitSeconds);
        }

        callback();
    }

    IEnumerator LowerStage(ModelView stage)
    {
        var site = buildingModelComponent.buildingModel;
        var stageTop = stage.Model.Bounds.Max.Y;
        var craneScale = Vector3.One with { Y = (stageTop + CraneHeadroom) / CraneHeight };
        var crane = new SceneObject("crane", site) { LocalPosition = cranePosition, LocalScale = new(1, 0.02f, 1) }
            .Add<ModelView>(static view => view.ModelName = "monument_crane");
        var boom = crane.FindPart("boom")!;
        var monumentAngle = MathF.Atan2(-cranePosition.X, -cranePosition.Z) * 180 / MathF.PI;
        HelperCore.TriggerAudio("monument_crane");
        crane.Object.TweenScale(craneScale, CraneSeconds, Ease.BackOut);
        yield return new WaitSeconds(CraneSeconds);
        var load = new SceneObject("load", site);
        var rope = new SceneObject("hook", load) { LocalPosition = new(0, stageTop, 0) }
            .Add<ModelView>(static view => view.ModelName = "crane_hook").FindPart("rope")!;
        stage.Object.SetActive(true);
        var craneOffset = cranePosition with { Y = 0 };
        for (var elapsedSeconds = 0f; elapsedSeconds < TurnSeconds + LowerSeconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            var boomAngle = BoomStartAngle * (1 - Ease.QuadOut.GetProgress(MathF.Min(1, elapsedSeconds / TurnSeconds)));
            boom.LocalEulerAngles = new(0, monumentAngle + boomAngle, 0);
            var loadOffset = Vector3.Transform(-craneOffset, Maths.AnglesToRotation(new(0, boomAngle, 0))) + craneOffset;
            var height = HangingHeight * (1 - Ease.QuadIn.GetProgress(Math.Clamp((elapsedSeconds - TurnSeconds) / LowerSeconds, 0, 1)));
            stage.Object.LocalPosition = load.LocalPosition = loadOffset + new Vector3(0, height, 0);
            rope.LocalScale = new(1, CraneHeadroom - RopeTopOffset - height, 1);
            yield return null;
        }

        stage.Object.LocalPosition = default;
        load.Destroy();
        LandStage(stage);
        crane.Object.TweenScale(new(1, 0.02f, 1), CraneSeconds, Ease.QuadIn, delay: 1).OnEnd = crane.Object.Destroy;
    }

    void LandStage(ModelView stage)
    {
        HelperCore.TriggerAudio("monument_settles");
        PlayBurst(buildingModelComponent.buildingModel,
            ParticleStyle.Dust with { ParticlesAtStart = 26, StartArea = new(9, 0, 8), OutwardSpeed = 2.6f }, new(0, stage.Model.Bounds.Min.Y, 0));
        PlayBurst(buildingModelComponent.buildingModel, ParticleStyle.Sparkles with { StartArea = new(7, 3, 6), OutwardSpeed = 1 }, stage.Model.Bounds.Centre);
        stage.TweenValue(static () => GlowStrength, 0, value => stage.HighlightStrength = value, feedbackHighlightSeconds, Ease.QuadIn);
        buildingModelComponent.buildingModel.TweenPositionShake(0.35f, new(0, 0.12f, 0));
    }

    static void ShowItem(ModelView item)
    {
        item.Object.SetActive(true);
        item.Object.LocalScale = default;
        item.Object.TweenScale(new(ItemScale), 0.45f, Ease.BackOut);
        PlayBurst(item.Object.Parent!, ParticleStyle.Sparkles with { ParticlesAtStart = 14, StartArea = new(1, 1, 1) },
            item.Object.LocalPosition + new Vector3(0, 0.8f, 0.4f));
    }

    static void PlayBurst(SceneObject parent, ParticleStyle style, Vector3 position) =>
        new SceneObject("burst", parent) { LocalPosition = position }.Add<ParticleEffect>(effect => effect.Style = style).Stop();

    /// <summary>
    /// Celebrates the complete monument: the scaffold falls, the stages light up one after another, a fountain starts, and people come running.
    /// </summary>
    public void DoCompleteRepairFeedback()
    {
        SetLoadedVisual(StageCount, [.. Enumerable.Range(1, items.Length)]);
        EndCelebration();
        StartRoutine(DropScaffold(scaffold.Object));
        celebrationObjects = new SceneObject("feast", buildingModelComponent.buildingModel);
        StartRoutine(LightUpStages());
        new SceneObject("chest", celebrationObjects) { LocalPosition = chestPosition, LocalScale = new(1.6f) }
            .Add<ModelView>(static view => view.ModelName = "mysterybox-3"); // the golden chest, because monuments only have the level "gold"
        for (var index = 0; index < 7; index++)
        {
            var (sin, cos) = MathF.SinCos((index - 3) * 0.3f);
            var person = CheeringPeopleAnimations.AddPerson(celebrationObjects,
                index % 2 == 0 ? "person" : "person_lady", new(sin * 7.6f, 0.05f, cos * 7.6f), 180 + (index - 3) * 17, index);
            CheeringPeopleAnimations.MakePersonRunAndCheer(person, person.Object.LocalPosition * 2.4f);
        }

        if (World.Scenes.FindAll<ModelView>().Find(static view => view.ModelName == "park") is { } park)
            new SceneObject("fountain", celebrationObjects) { Position = park.Object.Position + new Vector3(5.4f, 0.4f, -3.6f) }
                .Add<ParticleEffect>(static fountain => fountain.Style = ParticleStyle.Spray with
                {
                    ParticlesPerSecond = 90,
                    MaxParticleCount = 130,
                    LifetimeSeconds = 1.5f,
                    Speed = new(0, 8, 0),
                    SpeedSpread = new(1.6f, 0.8f, 1.6f),
                    SizeOverTime = new(0.4f, 0.6f, 0.8f),
                });
    }

    IEnumerator DropScaffold(SceneObject scaffoldObject)
    {
        scaffoldObject.SetActive(true);
        yield return scaffoldObject.TweenScale(new(1.12f, 0.03f, 1.12f), FallSeconds, Ease.QuadIn);
        HelperCore.TriggerAudio("monument_settles");
        PlayBurst(buildingModelComponent.buildingModel,
            ParticleStyle.Dust with { ParticlesAtStart = 22, StartArea = new(9, 0, 1), OutwardSpeed = 2 }, new(0, 0.2f, -4.3f));
        scaffoldObject.SetActive(false);
        scaffoldObject.LocalScale = Vector3.One;
    }

    IEnumerator LightUpStages()
    {
        for (var index = 0; index < statueParts.Length; index++)
        {
            var stage = statueParts[index];
            HelperCore.TriggerAudio("monument_light", 1 + index * 0.12f);
            stage.TweenValue(static () => GlowStrength, 0, value => stage.HighlightStrength = value, 1.6f, Ease.QuadIn);
            yield return new WaitSeconds(SecondsBetweenStages);
        }

        PlayBurst(buildingModelComponent.buildingModel,
            ParticleStyle.Confetti with { StartArea = new(5, 0, 5) }, new(0, statueParts[^1].Model.Bounds.Max.Y, 0));
    }

    /// <summary>Removes the people and the effects of the celebration.</summary>
    public void EndCelebration()
    {
        celebrationObjects.NullIfDestroyed()?.Destroy();
        celebrationObjects = null;
    }
}
