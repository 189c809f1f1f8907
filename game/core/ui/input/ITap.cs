namespace Vantor;

/// <summary>Implemented by components of 3D objects that react to taps.</summary>
public interface ITap
{
    void OnTap(CustomTouch touchData);
}
