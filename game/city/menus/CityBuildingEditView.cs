using static Vantor.CityPanels;

namespace Vantor;

/// <summary>Page that lets the player confirm or cancel the place of a building. New decorations are paid for here.</summary>
public class CityBuildingEditView : Component
{
    public CityEditSystem? cityEditSystem;
    public ButtonUI confirmButton = null!;
    public CostButtonUI confirmWithCostButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("placement").FillParent();
        var view = root.Add<CityBuildingEditView>();
        var bar = root.Row(view.Content, Theme.SpacingM, new Insets(Theme.SpacingM), "bar");
        bar.Rect!.PlaceAt(new(0.5f, 0), new(460, Theme.ButtonHeight + 2 * Theme.SpacingM), new(0, Theme.SpacingL));
        bar.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { Radius = 22 });
        var transition = bar.AddPopTransition();
        return root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.Placement];
            page.transitions = [transition];
            page.onEnterPage.Add(view.FillView);
        });
    }

    void Content(SceneObject bar)
    {
        bar.ActionButton(ButtonStyle.Secondary, CityText("not_here"), CancelBuilding);
        confirmButton = bar.ActionButton(ButtonStyle.Buy, CityText("build"), ConfirmBuilding, name: "confirm").PressOnEnter();
        confirmWithCostButton = bar.CostButton("", name: "confirm with cost");
        confirmWithCostButton.Object.SetSize(grow: 1);
        confirmWithCostButton.buttonUI.PressOnEnter().textButton!.Localized(CityText("build"));
    }

    public void FillView()
    {
        cityEditSystem = cityEditSystem.OrNull() ?? World.Scenes.Find<CityEditSystem>();
        SetButtons();
    }

    public void SetButtons()
    {
        var preview = cityEditSystem?.previewBuilding;
        var hasPrice = preview is not null && !preview.HasSaveData() && preview.GetBuildingType() == BuildingType.DECORATION
            && !DataContainers.Get<RuntimePlayerCityScriptable>().Data.CheckHasArchivedDecoration(preview.GetSettingBuildingPathId())
            && preview.GetInitialCosts().Length > 0;
        if (hasPrice)
            confirmWithCostButton.FillCheckCostsButton(ConfirmBuilding, null, preview!.GetInitialCosts());
        confirmWithCostButton.Object.SetActive(hasPrice);
        confirmButton.Object.SetActive(!hasPrice);
    }

    public void ConfirmBuilding() => Send(new TriggerConfirmEditBuilding());

    public void CancelBuilding()
    {
        if (cityEditSystem?.previewBuilding is not null)
            Send(new TriggerCancelBuilding());
    }
}
