namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Something could not be had from the content host.</summary>
/// <param name="responseCode">The status of the answer, or -1 when there is none to tell.</param>
/// <param name="failedResult">The name of what happened to the request.</param>
/// <param name="loaderType">"Gzip" for the packed document, "Json" for the plain one that is tried after it.</param>
public sealed class ConfigsLoadException(
    string url,
    string errorMessage,
    long responseCode,
    string failedResult,
    string loaderType,
    Exception? cause = null
)
    : Exception(
        $"loader='{loaderType}', url='{url}', responseCode='{responseCode}', result='{failedResult}', error='{errorMessage}'",
        cause
    )
{
    public string LoaderType { get; } = loaderType;

    public string URL { get; } = url;

    public string FailedResult { get; } = failedResult;

    public long ResponseCode { get; } = responseCode;

    public string ErrorMessage { get; } = errorMessage;
}
