namespace UI.Components;

/// <summary>Changes the colour of a button when it is selected. The first colour is for a button that isn't selected.</summary>
public class ButtonSelect : Component
{
    public Graphic buttonImage = null!;
    public Colour[] colors = [Colour.White, Colour.White];

    public void SelectButton(bool selected) => buttonImage.Tint = colors[selected ? 1 : 0];
}
