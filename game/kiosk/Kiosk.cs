namespace Vantor;

/// <summary>The kiosk beside the clock tower in the city. Small buttons above it open the newspaper and the survey.</summary>
public sealed class Kiosk : BaseCityObjectComponent
{
    const float DiscSize = 40;

    readonly Listeners listeners = new();
    SceneObject sign = null!, hudButton = null!, surveyButton = null!;

    public static void Build(SceneObject city)
    {
        var kioskObject = new SceneObject("kiosk", city)
        {
            Layer = (int)LayerType.INTERACTABLE_OBJ,
            Position = TownBuilder.GetBlockCentre(2, 2) + new Vector3(9.6f, 0.24f, -3.2f),
            LocalScale = new(1.25f),
        };
        kioskObject.Add<ModelView>(static model => model.ModelName = "kiosk");
        var box = kioskObject.Add<BoxCollider>();
        box.FitToModels();
        kioskObject.Add<Kiosk>(kiosk =>
        {
            kiosk.objCollider = box;
            kiosk.sign = FloatingSigns.AddSign(kioskObject, 4.6f, minScale: 0.9f);
            kiosk.hudButton = AddButton("news", kiosk.OnTapInteractableObj, -1);
            kiosk.surveyButton = AddButton("unappraised", OpenSurveyPopUp, 1);

            SceneObject AddButton(string icon, Action action, int direction) =>
                CityPinBuilder.BuildInfoPin(kiosk.sign, icon, action, DiscSize)
                    .PinAt(new(0.5f, 0), new(DiscSize), new(direction * (DiscSize + Theme.SpacingXS) / 2, 0));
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
