namespace Vantor;

/// <summary>Something in the world that can be tapped.</summary>
public interface ITap
{
    void OnTap(CustomTouch touchData);
}
