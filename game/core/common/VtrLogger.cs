namespace Vantor.Utils;

/// <summary>Logs errors as exceptions, even if none was thrown, because the crash reporter only collects exceptions.</summary>
public static class VtrLogger
{
    public static void LogException(object message, Exception? innerException = null) =>
        Log.Exception(new Exception(message.ToString(), innerException));
}
