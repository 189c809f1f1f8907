namespace Vantor;

/// <summary>The painter on the city's square, who appears at a certain player level. A tap on the painter opens the skins of the city.</summary>
public sealed class CityPainterCharacter : BaseCityObjectComponent
{
    const int RequiredLevel = 10;

    static readonly Vector3 positionFromSquareCentre = new(10.6f, 0.24f, 8.6f);

    readonly Listeners listeners = new();
    ModelView painterView = null!;
    SceneObject sign = null!;

    /// <summary>Adds the painter to the city's square. Both the painter and the sign above open the skins of the city.</summary>
    public static void AddToCitySquare(SceneObject parent)
    {
        var squareCentre = CityModelBuilder.GetBlockCentre(column: 2, row: 2);
        var painterObject = new SceneObject("painter", parent)
        {
            Layer = (int)LayerType.INTERACTABLE_OBJ,
            Position = squareCentre + positionFromSquareCentre,
            LocalEulerAngles = new(0, -24, 0),
            LocalScale = new(1.3f),
        };
        var model = painterObject.Add<ModelView>(static view => view.ModelName = "easel_painter");

        // the player can tap the painter anywhere inside this box
        var box = painterObject.Add<BoxCollider>();
        box.FitToModels();

        painterObject.Add<CityPainterCharacter>(painter =>
        {
            painter.painterView = model;
            painter.objCollider = box;
            painter.sign = FloatingSignCanvas.AddSign(painterObject, heightAboveTarget: 3.6f);
            CityPinFactory.AddPin(painter.sign, "paint", ButtonStyle.Navigation, painter.OnTapInteractableObj, size: 46);
        });
    }

    protected override void OnEnabled()
    {
        listeners
            .Add<OnPlayerDataChanged>(_ => UpdateState())
            // updates the sign for new skins after a page has closed, because the skins on that page now count as seen
            .Add<TriggerChangePage>(_ => CallLater(0, UpdateState));
        UpdateState();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Shows the painter only from the required level on, and the painter's sign only while there are new skins for the city.</summary>
    void UpdateState()
    {
        var isPresent = GameData.PlayerStatus.level >= RequiredLevel && !GameData.Player.isVisitingCity;
        painterView.IsVisible = isPresent;

        // without this collider, a tap has no effect
        SetObjCollider(isPresent);

        var needsSign = isPresent && NotificationHelper.CheckHasSkinNotification(SkinType.CITY);
        sign.SetActive(needsSign);
        FloatingSignCanvas.RequestPositionUpdate(sign);
    }

    public override CityInteractableObjectType GetCityInteractableObjectType() => CityInteractableObjectType.OTHER;

    public override void OnTapInteractableObj()
    {
        if (HelperCore.HasTutorial() || GameData.Player.isVisitingCity)
            return;

        GameData.City.isChoosingCitySkin = true;
        Send(new TriggerChangePage(CityPages.BuildMenu));
    }
}
