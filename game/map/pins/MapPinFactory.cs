namespace Vantor;

/// <summary>
/// Creates the pins of the world map. Each type of pin has its own sign. Behind the sign is the house of the place where the auctions are held.
/// </summary>
public static class MapPinFactory
{
    const float BoardHeight = 5, EnableSeconds = 0.9f, UpgradeSeconds = 0.9f, HideSeconds = 0.25f;

    /// <summary>Scale of the house model that stands behind each map pin's sign.</summary>
    const float HouseScale = 0.72f;

    static readonly Vector3 localHouseOffset = new(4.4f, 0, -5);

    /// <summary>Offset from a pin to the house behind it, in metres on the map.</summary>
    public static Vector3 HouseOffsetFromPin => localHouseOffset * BaseGameplayPin.PinScaleFactor;

    public static readonly Vector3 SignLabelOffsetFromPin = new(0, 1.5f, 0.8f), HouseLabelOffsetFromPin = localHouseOffset + new Vector3(0, 0, 5);

    /// <summary>Returns the offset from a map pin to a point just above the roof of its house.</summary>
    public static Vector3 GetRoofOffsetFromPin(ModelView houseModel) => localHouseOffset + new Vector3(0, houseModel.Model.Bounds.Max.Y * HouseScale + 1, 0);

    static readonly Dictionary<MapPinType, Func<SceneObject, BaseGameplayPin>> pinTypes = new()
    {
        [MapPinType.STORAGE] = CreatePin<StorageGameplayPin>(),
        [MapPinType.COLLECTION] = static pin => pin.Add<CollectionGameplayPin>(),
        [MapPinType.BIG_FIVE] = CreatePin<BigFiveGameplayPin>(),
        [MapPinType.ALL_COLLECTIONS] = CreatePin<AllCollectionsGameplayPin>(),
        [MapPinType.ALL_BIG_FIVES] = CreatePin<AllBigFivesGameplayPin>(),
        [MapPinType.BARN_FIND] = CreatePin<BarnFindGameplayPin>(),
        [MapPinType.SPECIAL] = CreatePin<SpecialGameplayPin>(),
        [MapPinType.GUESS_THE_PRICE] = CreatePin<BaseGameplayPin>(),
        [MapPinType.HIDDEN] = CreatePin<BaseGameplayPin>(),
        [MapPinType.BID_OR_PASS] = CreatePin<BaseGameplayPin>(),
        [MapPinType.DUTCH] = CreatePin<BaseGameplayPin>(),
        [MapPinType.SNEAK_PEEK] = CreatePin<BaseGameplayPin>(),
        [MapPinType.SEASON] = CreatePin<SpecialGameplayPin>(),
        [MapPinType.CATEGORY] = CreatePin<CategoryGameplayPin>(),
        [MapPinType.BIG_FIVE_COLLECTION] = CreatePin<BigFiveCollectionGameplayPin>(),
    };

    public static readonly Dictionary<MapPinType, PooledTemplate<BaseGameplayPin>> PinTemplates =
        pinTypes.Keys.ToDictionary(static type => type, static type => new PooledTemplate<BaseGameplayPin>($"pin {type}", parent => BuildPin(parent, type)));

    static Func<SceneObject, BaseGameplayPin> CreatePin<T>() where T : BaseGameplayPin, new() => static pin => pin.Add<T>();

    static BaseGameplayPin BuildPin(SceneObject parent, MapPinType type)
    {
        var pin = new SceneObject("pin", parent);
        var frame = new SceneObject("size", pin);
        var visibleObject = new SceneObject("shown", frame);
        var unselectedObject = new SceneObject("beside others", visibleObject);
        var body = new SceneObject("body", new SceneObject("beckoning", unselectedObject));

        // the parts of the sign, which are hidden while the picture of the map pin's place is shown
        var face = new SceneObject("face", body);
        var references = pin.Add<GameplayPinReferencesComponent>(parts =>
        {
            parts.pinParent = frame;
            parts.pinTransition = AddScaleTransition(visibleObject);
            parts.pinTransition.SetState(false);
            parts.pinScaleTransition = AddScaleTransition(unselectedObject);
            parts.houseModel = BuildHouse(pin);
            parts.signModel = BuildSign(face, type);
            parts.goldenBorder = AddModel(face, "map_rim").Object;
            parts.pinEffectStates = [new(PinEffectStateType.FIRE, AddModel(face, "map_fire").Object),
                new(PinEffectStateType.HIGHLIGHT, AddModel(face, "map_beams").Object)];
            parts.newAvailableHighlights = [AddAttentionRing(face, body.Parent!)];
            parts.pinCamera = BuildCamera(pin);
            parts.roofPoint = new SceneObject("roof", pin);
            parts.disableOnSelect = [face];
        });
        references.overrideMaterial = body.Add<OverrideMaterialController>(greyEffect =>
        {
            greyEffect.type = OverrideMaterialController.Type.World;
            greyEffect.renderes = [references.signModel];
        });
        references.button = MakeTappable(references.signModel.Object, new(0, 4, 0), new(5.4f, 8, 2.6f));
        MakeTappable(references.houseModel.Object, new(0, 3, 0), new(10, 6, 9)).referenceTransition = references.pinTransition;
        references.animationEvent = body.Add<AnimationEventListener>();
        references.pinAnimator = BuildAnimator(body, references.animationEvent);
        MapPinLabelBuilder.BuildAllLabels(references, body, frame, type);
        foreach (var effect in (ReadOnlySpan<SceneObject>)[references.goldenBorder, .. references.pinEffectStates.Select(static effect => effect.effect)])
            effect.SetActive(false);
        var pinComponent = pinTypes[type](pin);
        pinComponent.pinReferences = references;
        pinComponent.showBar = type is not (MapPinType.STORAGE or MapPinType.SPECIAL);
        if (pinComponent is CollectionGameplayPin collection)
            MapPinLabelBuilder.AddRarityBadge(collection, body, frame);
        return pinComponent;

        Sprite2DButton MakeTappable(SceneObject target, Vector3 centre, Vector3 size)
        {
            target.Layer = (int)LayerType.MAP_PINS;
            target.Add<BoxCollider>(box =>
            {
                box.Centre = centre;
                box.Size = size;
            });
            return target.Add<Sprite2DButton>(button => button.onClick.Add(references.OnClickPin));
        }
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
        var sign = AddModel(body, $"map_sign_{type.ToString().ToLowerInvariant()}");
        sign.CastsShadow = true;
        return sign;
    }

    /// <summary>Builds the house without a 3D model. The model is set when the map pin is filled with its data.</summary>
    static ModelView BuildHouse(SceneObject pin) =>
        new SceneObject("landmark", pin) { LocalPosition = localHouseOffset, LocalScale = new(HouseScale) }.Add<ModelView>();

    /// <summary>
    /// Builds a rotating ring around the sign of a map pin. While the ring is visible, the sign repeats an animation that attracts attention.
    /// </summary>
    static SceneObject AddAttentionRing(SceneObject face, SceneObject animatedObject)
    {
        var ring = AddModel(face, "map_ring").Object;
        ring.LocalPosition = new(0, 0.25f, 0);
        ring.Add<AutoRotate>(static rotation =>
        {
            rotation.rotation = Vector3.UnitY;
            rotation.speed = 40;
        });
        ring.SetActive(false);
        ring.Add<UnlockedPinSequence>(sequence =>
        {
            sequence.tweener = animatedObject;
            sequence.targetScale = new(1.16f);
            sequence.duration = 0.5f;
            sequence.punchSize = 7;
        });
        return ring;
    }

    /// <summary>Builds the camera that shows a selected map pin from close by.</summary>
    static VirtualCamera BuildCamera(SceneObject pin)
    {
        var cameraObject = new SceneObject("camera", pin);
        cameraObject.SetActive(false);
        return cameraObject.Add<VirtualCamera>(camera =>
        {
            camera.Priority = 10;
            camera.NearDistance = 4;
            camera.FollowedObject = new SceneObject("middle", pin) { LocalPosition = new(3.4f, 2, -3.6f) };
            camera.FollowOffset = new(3, 27, 35);
            camera.BlendSeconds = 0.9f;
        });
    }

    static Animator BuildAnimator(SceneObject body, AnimationEventListener eventListener)
    {
        // becomes true in the middle of the upgrade animation, when the sign is updated
        var hasChanged = false;
        return body.Add<Animator>()
            .AddState(new("idle")
            {
                OnEntered = () =>
                {
                    Show(0, 1);
                    // resets the angle, because the player may have left the map while the sign was turning
                    body.LocalEulerAngles = default;
                },
            })
            .AddState(new("enable", EnableSeconds)
            {
                NextStateName = "idle",
                ShowAtProgress = progress => Show((1 - Ease.QuadIn.GetProgress(MathF.Min(1, progress * 1.4f))) * 9,
                    Ease.BackOut.GetProgress(MathF.Min(1, progress * 2))),
            })
            .AddState(new("upgrade", UpgradeSeconds)
            {
                NextStateName = "idle",
                OnEntered = () => hasChanged = false,
                ShowAtProgress = progress =>
                {
                    Show(MathF.Sin(progress * MathF.PI) * 3, 1 + MathF.Sin(progress * MathF.PI) * 0.25f);
                    body.LocalEulerAngles = new(0, 360 * Ease.QuadInOut.GetProgress(progress), 0);
                    if (progress < 0.5f || hasChanged)
                        return;

                    hasChanged = true;
                    eventListener.DoCallback();
                },
            })
            .AddState(new("hide", HideSeconds) { ShowAtProgress = progress => Show(0, 1 - progress) });

        void Show(float height, float size)
        {
            body.LocalPosition = new(0, height, 0);
            body.LocalScale = new(size);
        }
    }

    /// <summary>Returns the object at the centre of the sign's board. Creates it on the first call.</summary>
    public static SceneObject GetOrCreateSignBoard(SceneObject pinSign) =>
        pinSign.Find("board") ?? new SceneObject("board", pinSign) { LocalPosition = new(0, BoardHeight, 0.4f) };
}
