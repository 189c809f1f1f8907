namespace Vantor;

/// <summary>The kiosk beside the clock tower. Small buttons above it open the newspaper and the survey.</summary>
public sealed class Kiosk : BaseCityObjectComponent
{
    const float DiscSize = 40;

    readonly Listeners listeners = new();
    SceneObject sign = null!, hudButton = null!, surveyButton = null!;

    public static void Build(SceneObject land)
    {
        var home = new SceneObject("kiosk", land)
        {
            Layer = (int)LayerType.INTERACTABLE_OBJ,
            Position = TownBuilder.GetBlockCentre(2, 2) + new Vector3(9.6f, 0.24f, -3.2f),
            LocalScale = new(1.25f),
        };
        home.Add<ModelView>(static one => one.ModelName = "kiosk");
        var box = home.Add<BoxCollider>();
        box.FitToModels();
        home.Add<Kiosk>(kiosk =>
        {
            kiosk.objCollider = box;
            kiosk.sign = FloatingSigns.AddSign(home, 4.6f, minScale: 0.9f);
            kiosk.hudButton = Disc("news", kiosk.OnTapInteractableObj, -1);
            kiosk.surveyButton = Disc("unappraised", OpenSurveyPopUp, 1);

            SceneObject Disc(string icon, Action action, int side) =>
                CityPinBuilder.BuildInfoPin(kiosk.sign, icon, action, DiscSize)
                    .PinAt(new(0.5f, 0), new(DiscSize), new(side * (DiscSize + Theme.SpacingXS) / 2, 0));
        });
    }

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => UpdateState()).Add<TriggerChangePage>(_ => UpdateState());

    protected override void OnStarted() => UpdateState();

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateState()
    {
        var isVisit = DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity;
        hudButton.SetActive(!isVisit && PopupNews.ActiveNews.Count > 0);
        surveyButton.SetActive(!isVisit && PopUpSurvey.FindAvailable() is not null);
        FloatingSigns.RequestUpdate(sign);
    }

    public override CityInteractableObjectType GetCityInteractableObjectType() => CityInteractableObjectType.OTHER;

    public override void OnTapInteractableObj()
    {
        if (hudButton.ActiveSelf && !HelperCore.HasTutorial())
            Send(new TriggerOpenPopup(PopupNews.PageName));
    }

    static void OpenSurveyPopUp()
    {
        if (HelperCore.HasTutorial() || PopUpSurvey.FindAvailable() is not { } survey)
            return;
        Send(new TriggerSurvey(survey));
        Send(new TriggerOpenPopup(PopUpSurvey.PageName));
    }
}
