namespace Vantor.Utils;

/// <summary>Logs exceptions that were caught. The crash reporter collects them.</summary>
public static class VtrLogger
{
    public static void LogException(object message, Exception? innerException = null) =>
        Log.Exception(new Exception(message.ToString(), innerException));
}
