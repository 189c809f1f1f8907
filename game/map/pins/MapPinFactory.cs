namespace Vantor;

/// <summary>
/// Creates the pins of the world map. Each type of pin has its own sign. Behind the sign is the house of the place where the auctions are held.
/// </summary>
public static class MapPinFactory
{
    const float BoardHeight = 5, EnableSeconds = 0.9f, UpgradeSeconds = 0.9f, HideSeconds = 0.25f;

    /// <summary>Height from which the sign of a new map pin falls to the ground, in metres.</summary>
    const float FallHeight = 9;

    /// <summary>Scale of the house model that stands behind each map pin's sign.</summary>
    const float HouseScale = 0.72f;

    /// <summary>Offset from a pin to the house behind it, in the pin's own coordinates.</summary>
    static readonly Vector3 localHouseOffset = new(4.4f, 0, -5);

    /// <summary>Offset from a pin to the house behind it, in metres on the map.</summary>
    public static Vector3 HouseOffsetFromPin => localHouseOffset * BaseGameplayPin.PinScaleFactor;

    /// <summary>Offset from a pin to its camera, which looks down from the south, in metres.</summary>
    public static readonly Vector3 CameraOffsetFromPin = new(3, 27, 35);

    /// <summary>Offset from a pin to the upper edge of the texts below its sign, in the pin's own coordinates.</summary>
    public static readonly Vector3 SignLabelOffsetFromPin = new(0, 1.5f, 0.8f);

    /// <summary>Returns the offset from a map pin to the upper edge of its texts while they are below its house.</summary>
    public static Vector3 GetHouseLabelOffsetFromPin(ModelView houseModel)
    {
        const float distanceFromHouse = 0.5f;
        var houseFront = houseModel.Model.Bounds.Max.Z * HouseScale;
        return localHouseOffset + new Vector3(0, 0, houseFront + distanceFromHouse);
    }

    /// <summary>Returns the offset from a map pin to the highest point of its house, such as the top of a tower.</summary>
    public static Vector3 GetRoofOffsetFromPin(ModelView houseModel)
    {
        var highestVertex = houseModel.Model.GetMesh().Vertices.MaxBy(static vertex => vertex.Position.Y);
        return localHouseOffset + highestVertex.Position * HouseScale;
    }

    /// <summary>Functions that add the component for each type of map pin to an object.</summary>
    static readonly Dictionary<MapPinType, Func<SceneObject, BaseGameplayPin>> pinComponents = new()
    {
        [MapPinType.STORAGE] = AddPinComponent<StorageGameplayPin>,
        [MapPinType.COLLECTION] = AddPinComponent<CollectionGameplayPin>,
        [MapPinType.BIG_FIVE] = AddPinComponent<BigFiveGameplayPin>,
        [MapPinType.ALL_COLLECTIONS] = AddPinComponent<AllCollectionsGameplayPin>,
        [MapPinType.ALL_BIG_FIVES] = AddPinComponent<AllBigFivesGameplayPin>,
        [MapPinType.BARN_FIND] = AddPinComponent<BarnFindGameplayPin>,
        [MapPinType.SPECIAL] = AddPinComponent<SpecialGameplayPin>,
        [MapPinType.GUESS_THE_PRICE] = AddPinComponent<BaseGameplayPin>,
        [MapPinType.HIDDEN] = AddPinComponent<BaseGameplayPin>,
        [MapPinType.BID_OR_PASS] = AddPinComponent<BaseGameplayPin>,
        [MapPinType.DUTCH] = AddPinComponent<BaseGameplayPin>,
        [MapPinType.SNEAK_PEEK] = AddPinComponent<BaseGameplayPin>,
        [MapPinType.SEASON] = AddPinComponent<SpecialGameplayPin>,
        [MapPinType.CATEGORY] = AddPinComponent<CategoryGameplayPin>,
        [MapPinType.BIG_FIVE_COLLECTION] = AddPinComponent<BigFiveCollectionGameplayPin>,
    };

    public static readonly Dictionary<MapPinType, PooledTemplate<BaseGameplayPin>> PinTemplates = pinComponents.Keys.ToDictionary(
        static type => type,
        static type => new PooledTemplate<BaseGameplayPin>($"pin {type}", parent => BuildPin(parent, type)));

    static BaseGameplayPin AddPinComponent<T>(SceneObject pin) where T : BaseGameplayPin, new() => pin.Add<T>();

    /// <summary>
    /// Builds a map pin with its sign, house, camera and labels. The sign is inside several nested objects, because each of its
    /// animations changes an object of its own.
    /// </summary>
    static BaseGameplayPin BuildPin(SceneObject parent, MapPinType type)
    {
        var pin = new SceneObject("pin", parent);

        // each of these objects is inside the one before it
        var scaledByZoom = new SceneObject("size", pin);
        var hiddenWithPin = new SceneObject("shown", scaledByZoom);
        var hiddenBesideSelectedPin = new SceneObject("beside others", hiddenWithPin);
        var attractingAttention = new SceneObject("beckoning", hiddenBesideSelectedPin);
        var sign = new SceneObject("body", attractingAttention);

        // the parts of the sign, which are hidden while the picture of the map pin's place is shown
        var face = new SceneObject("face", sign);

        var references = pin.Add<GameplayPinReferencesComponent>(parts =>
        {
            parts.pinParent = scaledByZoom;
            parts.pinTransition = AddScaleTransition(hiddenWithPin);
            parts.pinTransition.SetState(false);
            parts.pinScaleTransition = AddScaleTransition(hiddenBesideSelectedPin);

            parts.houseModel = BuildHouse(pin);
            parts.signModel = BuildSign(face, type);
            AddSignEffects(parts, face);
            parts.newAvailableHighlights = [AddAttentionRing(face, attractingAttention)];
            parts.pinCamera = BuildCamera(pin);
            parts.roofPoint = new SceneObject("roof", pin);

            var faceTransition = AddScaleTransition(face);
            faceTransition.enterDelay = BaseGameplayPin.SecondsUntilSignsReturn;
            parts.disableOnSelect = [faceTransition];
        });
        references.overrideMaterial = AddGreyEffect(sign, references.signModel);
        MakeSignAndHouseTappable(references);
        references.animationEvent = sign.Add<AnimationEventListener>();
        references.pinAnimator = BuildAnimator(sign, references.animationEvent);
        MapPinLabelBuilder.BuildAllLabels(references, sign, face, scaledByZoom, type);

        // this component contains the behaviour of this type of pin
        var pinComponent = pinComponents[type](pin);
        pinComponent.pinReferences = references;
        pinComponent.showBar = type is not (MapPinType.STORAGE or MapPinType.SPECIAL);

        if (pinComponent is CollectionGameplayPin collection)
            MapPinLabelBuilder.AddRarityBadge(collection, face, scaledByZoom);
        return pinComponent;
    }

    /// <summary>Adds effects around the sign. They are hidden, because only some pins show them.</summary>
    static void AddSignEffects(GameplayPinReferencesComponent parts, SceneObject face)
    {
        parts.goldenBorder = AddHiddenModel("map_rim");
        parts.pinEffectStates =
        [
            new(PinEffectStateType.FIRE, AddHiddenModel("map_fire")),
            new(PinEffectStateType.HIGHLIGHT, AddHiddenModel("map_beams")),
        ];

        SceneObject AddHiddenModel(string model)
        {
            var effect = AddModel(face, model).Object;
            effect.SetActive(false);
            return effect;
        }
    }

    /// <summary>Adds a component that can make the sign grey.</summary>
    static OverrideMaterialController AddGreyEffect(SceneObject owner, ModelView signModel) => owner.Add<OverrideMaterialController>(greyEffect =>
    {
        greyEffect.type = OverrideMaterialController.Type.World;
        greyEffect.renderes = [signModel];
    });

    static void MakeSignAndHouseTappable(GameplayPinReferencesComponent references)
    {
        var sign = references.signModel.Object;
        references.button = MakeTappable(references, sign, colliderCentre: new(0, 4, 0), colliderSize: new(5.4f, 8, 2.6f));

        // the house ignores taps while the pin is hidden
        var house = references.houseModel.Object;
        var houseButton = MakeTappable(references, house, colliderCentre: new(0, 3, 0), colliderSize: new(10, 6, 9));
        houseButton.referenceTransition = references.pinTransition;
    }

    /// <summary>Lets a part of a map pin react to taps, which open the pin's panel.</summary>
    static Sprite2DButton MakeTappable(GameplayPinReferencesComponent references, SceneObject part, Vector3 colliderCentre, Vector3 colliderSize)
    {
        part.Layer = (int)LayerType.MAP_PINS;
        part.Add<BoxCollider>(box =>
        {
            box.Centre = colliderCentre;
            box.Size = colliderSize;
        });
        return part.Add<Sprite2DButton>(button => button.onClick.Add(references.OnClickPin));
    }

    static ScaleTransition AddScaleTransition(SceneObject target) => target.Add<ScaleTransition>(static transition =>
    {
        transition.movementTime = 0.35f;
        transition.tweenType = Ease.BackOut;
        transition.disableGOWhenDone = true;
    });

    static ModelView AddModel(SceneObject parent, string model) => new SceneObject(model, parent).Add<ModelView>(view =>
    {
        view.ModelName = model;
        view.CastsShadow = false;
    });

    static ModelView BuildSign(SceneObject body, MapPinType type)
    {
        var modelName = $"map_sign_{type.ToString().ToLowerInvariant()}";
        return new SceneObject(modelName, body).Add<ModelView>(sign =>
        {
            sign.ModelName = modelName;

            // draws the sign's shadow anew in each frame. A shrinking sign would be dark inside the shadow of its former size
            sign.MovesConstantly = true;
        });
    }

    /// <summary>Builds the house without a 3D model. The model is set when the map pin is filled with its data.</summary>
    static ModelView BuildHouse(SceneObject pin) =>
        new SceneObject("landmark", pin) { LocalPosition = localHouseOffset, LocalScale = new(HouseScale) }.Add<ModelView>();

    /// <summary>
    /// Builds a rotating ring around the sign of a map pin. While the ring is visible, the sign repeats an animation that attracts attention.
    /// </summary>
    static SceneObject AddAttentionRing(SceneObject face, SceneObject sign)
    {
        var ring = AddModel(face, "map_ring").Object;
        ring.LocalPosition = new(0, 0.25f, 0);
        ring.Add<AutoRotate>(static rotation =>
        {
            const float DegreesPerSecond = 40;
            rotation.rotation = Vector3.UnitY;
            rotation.speed = DegreesPerSecond;
        });
        ring.SetActive(false);
        AddAttentionAnimation(ring, sign);
        return ring;
    }

    /// <summary>Lets a sign grow, gives it a punch that makes it swing, and lets it shrink again. Repeats this while the ring is visible.</summary>
    static void AddAttentionAnimation(SceneObject ring, SceneObject sign) => ring.Add<UnlockedPinSequence>(sequence =>
    {
        const float GrowSeconds = 0.5f, PunchDegrees = 7;
        sequence.tweener = sign;
        sequence.targetScale = new(1.16f);
        sequence.duration = GrowSeconds;
        sequence.punchSize = PunchDegrees;
    });

    /// <summary>Builds the camera that shows a selected map pin from close by.</summary>
    static VirtualCamera BuildCamera(SceneObject pin)
    {
        var cameraObject = new SceneObject("camera", pin);
        cameraObject.SetActive(false);
        return cameraObject.Add<VirtualCamera>(camera =>
        {
            camera.Priority = 10;
            camera.NearDistance = 4;
            camera.BlendSeconds = 0.9f;

            // looks at a point between the sign and the house
            camera.FollowedObject = new SceneObject("middle", pin) { LocalPosition = new(3.4f, 2, -3.6f) };

            camera.FollowOffset = CameraOffsetFromPin;
        });
    }

    /// <summary>Builds the animations of a map pin's sign, one for each <see cref="PinAnimation"/>.</summary>
    static Animator BuildAnimator(SceneObject sign, AnimationEventListener eventListener) => sign.Add<Animator>()
        .AddState(new("idle") { OnEntered = () => ShowAtRest(sign) })
        .AddState(new("enable", EnableSeconds) { NextStateName = "idle", ShowAtProgress = progress => ShowFall(sign, progress) })
        .AddState(CreateUpgradeState(sign, updatePin: eventListener.DoCallback))
        .AddState(new("hide", HideSeconds) { ShowAtProgress = progress => ShowSign(sign, height: 0, scale: 1 - progress) });

    /// <summary>Creates the animation of an upgraded map pin: its sign jumps, and shows the pin's new progress from the middle of the jump.</summary>
    static AnimationState CreateUpgradeState(SceneObject sign, Action updatePin)
    {
        var isPinUpdated = false;
        return new("upgrade", UpgradeSeconds)
        {
            NextStateName = "idle",
            OnEntered = () => isPinUpdated = false,
            ShowAtProgress = progress =>
            {
                ShowJump(sign, progress);
                if (progress >= 0.5f && !isPinUpdated)
                {
                    isPinUpdated = true;
                    updatePin();
                }
            },
        };
    }

    static void ShowAtRest(SceneObject sign)
    {
        ShowSign(sign, height: 0, scale: 1);
        // resets the angle, because the player may have left the map while the sign was turning
        sign.LocalEulerAngles = default;
    }

    /// <summary>Shows the sign on its way to the ground. It has its full size after half of the time, and reaches the ground a little later.</summary>
    static void ShowFall(SceneObject sign, float progress)
    {
        var fallProgress = Ease.QuadIn.GetProgress(MathF.Min(1, progress * 1.4f));
        var scale = Ease.BackOut.GetProgress(MathF.Min(1, progress * 2));
        ShowSign(sign, height: (1 - fallProgress) * FallHeight, scale);
    }

    /// <summary>Shows the sign while it jumps, and turns once around itself.</summary>
    static void ShowJump(SceneObject sign, float progress)
    {
        var jump = MathF.Sin(progress * MathF.PI);
        ShowSign(sign, height: jump * 3, scale: 1 + jump * 0.25f);
        sign.LocalEulerAngles = new(0, 360 * Ease.QuadInOut.GetProgress(progress), 0);
    }

    static void ShowSign(SceneObject sign, float height, float scale)
    {
        sign.LocalPosition = new(0, height, 0);
        sign.LocalScale = new(scale);
    }

    /// <summary>Returns the object at the centre of the sign's board. Creates it on the first call.</summary>
    public static SceneObject GetOrCreateSignBoard(SceneObject signFace) =>
        signFace.Find("board") ?? new SceneObject("board", signFace) { LocalPosition = new(0, BoardHeight, 0.4f) };
}
