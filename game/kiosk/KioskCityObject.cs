namespace Vantor;

/// <summary>The kiosk beside the clock tower in the city. Small buttons above it open the newspaper and the survey.</summary>
public sealed class KioskCityObject : BaseCityObjectComponent
{
    const float ButtonSize = 40;

    readonly Listeners listeners = new();
    SceneObject buttonSign = null!, newsButton = null!, surveyButton = null!;

    public static void Build(SceneObject city)
    {
        var kioskObject = new SceneObject("kiosk", city)
        {
            Layer = (int)LayerType.INTERACTABLE_OBJ,
            Position = CityModelBuilder.GetBlockCentre(2, 2) + new Vector3(9.6f, 0.24f, -3.2f),
            LocalScale = new(1.25f),
        };
        kioskObject.Add<ModelView>(static model => model.ModelName = "kiosk");
        var box = kioskObject.Add<BoxCollider>();
        box.FitToModels();
        kioskObject.Add<KioskCityObject>(kiosk =>
        {
            kiosk.objCollider = box;
            kiosk.buttonSign = FloatingSignCanvas.AddSign(kioskObject, 4.6f, minScale: 0.9f);
            kiosk.newsButton = AddButton("news", kiosk.OnTapInteractableObj, -1);
            kiosk.surveyButton = AddButton("unappraised", OpenSurveyPopUp, 1);

            SceneObject AddButton(string icon, Action action, int direction) =>
                CityPinFactory.CreateSmallDarkPin(kiosk.buttonSign, icon, action, ButtonSize)
                    .PinAt(Anchor.Bottom, size: new(ButtonSize), offset: new(direction * (ButtonSize + Theme.SpacingXS) / 2, 0));
        });
    }

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => UpdateButtons()).Add<TriggerChangePage>(_ => UpdateButtons());

    protected override void OnStarted() => UpdateButtons();

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateButtons()
    {
        var isVisit = DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity;
        newsButton.SetActive(!isVisit && PopupNews.ActiveNews.Count > 0);
        surveyButton.SetActive(!isVisit && PopUpSurvey.FindAvailableSurvey() is not null);
        FloatingSignCanvas.RequestPositionUpdate(buttonSign);
    }

    public override CityInteractableObjectType GetCityInteractableObjectType() => CityInteractableObjectType.OTHER;

    public override void OnTapInteractableObj()
    {
        if (newsButton.IsActiveSelf && !HelperCore.HasTutorial())
            Send(new TriggerOpenPopup(PopupNews.PageName));
    }

    static void OpenSurveyPopUp()
    {
        if (HelperCore.HasTutorial() || PopUpSurvey.FindAvailableSurvey() is not { } survey)
            return;
        Send(new TriggerSurvey(survey));
        Send(new TriggerOpenPopup(PopUpSurvey.PageName));
    }
}
