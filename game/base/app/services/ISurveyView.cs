namespace Vantor;

/// <summary>A survey that somebody else conducts, shown in a part of the screen.</summary>
public interface ISurveyView
{
    /// <summary>The first one says that the player is done.</summary>
    event Action? MessageReceived;

    void Load(string address);

    void Close();
}
